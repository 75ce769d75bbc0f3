/*
 * Renders the changelog page for a given view: one release in full, followed either by links to
 * its neighbours or by the list of all versions. It keeps no state; each link calls onNavigate
 * with a new view, and the parent passes the chosen releaseId back in. The releases have to come
 * sorted from newest to oldest, because the default release and both neighbours are found by
 * position. The parent also looks up the two focusable headings by their selectors, so these must
 * stay as they are.
 */
import { APP_NAME } from '@content/product'
import { followMarkdownLink } from '@pages/features/markdown/follow-markdown-link'
import { MarkdownContent } from '@pages/features/markdown/markdown-content'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Link } from '@pages/foundation/kit/link'
import { useTranslation } from '@pages/foundation/texts/translate'
import { CloudBackdrop } from '@pages/foundation/themes/cloud-backdrop'
import { type ChangelogEntry, withoutTitle } from './changelog-entries'

/**
 * An empty view and one with archive show the same page; archive also asks for a scroll to the
 * list of versions. A releaseId is the anchor of an entry.
 */
export type ChangelogView = Readonly<{ releaseId?: string; archive?: boolean }>

type Navigation = { readonly onNavigate: (view: ChangelogView) => void }

const BODY_CLASSES = { heading: 'font-serif font-medium text-lg mt-4', list: 'grid gap-2' }
/**
 * The release's own heading is an h2, so those in its text start at 3: depths 1 and 2 give 3, and
 * depth 3 gives 4.
 */
const belowReleaseHeading = (depth: number) => Math.max(3, depth + 1)

/** Without a `releaseId`: the newest release, and the list of all below it. */
export function ReleasePage({
  releases,
  releaseId,
  onNavigate,
}: Navigation & { releases: readonly ChangelogEntry[]; releaseId?: string }) {
  const { t } = useTranslation()
  // An id that isn't in the list gives -1. Like an empty list, that leaves no release to show, and
  // the empty text appears instead.
  const index = releaseId ? releases.findIndex(({ anchor }) => anchor === releaseId) : 0
  const shown = releases[index]
  // Older is index + 1 and newer is index - 1. For the newest release the latter is -1, which
  // finds nothing, so that side stays blank.
  return (
    <div data-changelog-page className="relative">
      <CloudBackdrop framed />
      <div className="relative mx-auto grid max-w-[44rem] gap-8 px-8 pt-12 pb-12">
        <nav aria-label={t('changelog.releaseHistory')}>
          <Link
            className="inline-flex cursor-pointer items-center gap-1 text-muted-foreground hover:text-foreground"
            onClick={() => onNavigate({ archive: true })}
          >
            {releaseId && <Glyph name="chevronLeft" />}
            {t('changelog.allVersions')}
            {!releaseId && <Glyph name="chevronDown" />}
          </Link>
        </nav>
        {shown ? <ReleaseNotes {...shown} /> : <p>{t('changelog.empty')}</p>}
        {releaseId ? (
          <nav aria-label={t('changelog.otherVersions')} className="flex justify-between gap-4">
            <Neighbour side="older" release={releases[index + 1]} onNavigate={onNavigate} />
            <Neighbour side="newer" release={releases[index - 1]} onNavigate={onNavigate} />
          </nav>
        ) : (
          <AllVersions releases={releases} onNavigate={onNavigate} />
        )}
      </div>
    </div>
  )
}

/**
 * An entry without a date has no dateTime attribute, only its label.
 */
const ReleaseDate = ({ date, dateLabel }: ChangelogEntry) => (
  <time dateTime={date} className="text-xs text-muted-foreground">
    {dateLabel}
  </time>
)

/**
 * Link clicks are handled in the capture phase, before any handler inside the Markdown. The h2 has
 * tabIndex -1 so that code can focus it without adding it to the tab order. The text loses its
 * leading title, since the header shows that already.
 */
const ReleaseNotes = (release: ChangelogEntry) => (
  <article
    id={release.anchor}
    aria-label={release.title}
    className="grid gap-3 text-sm"
    onClickCapture={followMarkdownLink}
  >
    <header>
      <h2
        data-release-heading
        tabIndex={-1}
        className="font-serif font-medium text-2xl outline-none"
      >
        {APP_NAME} {release.title}
      </h2>
      <ReleaseDate {...release} />
    </header>
    <MarkdownContent
      content={withoutTitle(release.content)}
      classNames={BODY_CLASSES}
      headingLevel={belowReleaseHeading}
      openExternalLinksInNewTab
    />
  </article>
)

function Neighbour({
  side,
  release,
  onNavigate,
}: Navigation & { side: 'older' | 'newer'; release?: ChangelogEntry }) {
  const { t } = useTranslation()
  // The empty span holds its place in the justify-between row; without it, a lone newer link would
  // move to the left side.
  if (!release) return <span />
  return (
    <Link
      className={`grid cursor-pointer ${side === 'newer' ? 'justify-items-end' : ''}`}
      onClick={() => onNavigate({ releaseId: release.anchor })}
    >
      <span className="text-xs text-muted-foreground">{t(`changelog.${side}`)}</span>
      <span className="flex items-center gap-1">
        {side === 'older' && <Glyph name="chevronLeft" />}
        {APP_NAME} {release.title}
        {side === 'newer' && <Glyph name="chevronRight" />}
      </span>
    </Link>
  )
}

/**
 * Its id and h2 are the target of the archive view, and the h2 takes focus from code just as a
 * release's heading does.
 */
function AllVersions({
  releases,
  onNavigate,
}: Navigation & { releases: readonly ChangelogEntry[] }) {
  const { t } = useTranslation()
  return (
    <section id="all-versions" className="grid gap-2">
      <h2 tabIndex={-1} className="font-serif font-medium text-lg outline-none">
        {t('changelog.allVersions')}
      </h2>
      <ul className="divide-y divide-border">
        {releases.map((release, index) => (
          // the newest release's article has its id already
          <li key={release.anchor} id={index > 0 ? release.anchor : undefined}>
            <Link
              className="-mx-2 flex h-9 cursor-pointer items-center justify-between rounded-sm px-2 hover:bg-(--wash)"
              onClick={() => onNavigate({ releaseId: release.anchor })}
            >
              {APP_NAME} {release.title}
              <ReleaseDate {...release} />
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
