/*
 * Lists the places in a project that use one image, with one row for each place. The query
 * delivers single uses, which are grouped by source type and id, and `PlaceRow` folds a group into
 * one entry that names its kinds of use. A row leads to its place by a link, or opens a popover if
 * the place is a note.
 */
import BookOpen01Icon from '@hugeicons/core-free-icons/BookOpen01Icon'
import StickyNote02Icon from '@hugeicons/core-free-icons/StickyNote02Icon'
import ToyBrickIcon from '@hugeicons/core-free-icons/ToyBrickIcon'
import UserSquareIcon from '@hugeicons/core-free-icons/UserSquareIcon'
import { NoteById } from '@pages/features/notes/note-by-id'
import { type ImageUsage, useImageUsage } from '@pages/foundation/data/images/project-images'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { pages } from '@pages/workspace/pages/page-table'
import { settingsPath } from '@pages/workspace/settings/settings-sections'
import { entityPath } from '@shared/content/entity-path'
import { groupPairs } from '@shared/utils/group-pairs'

/**
 * `PlaceRow` looks icons up by `sourceType` with no fallback. A new source type needs an entry
 * here, its text under `gallery.usage.sources`, and a case in `pathOf` if `entityPath` can't
 * address it.
 */
const SOURCE_ICONS = {
  project: BookOpen01Icon,
  concept: pages.concept.icon,
  segment: pages.segment.icon,
  note: StickyNote02Icon,
  folder: pages.folder.icon,
  block: ToyBrickIcon,
  manuscript: pages.manuscript.icon,
  map: pages.map.icon,
  library: pages.overview.icon,
  profile: UserSquareIcon,
}

/**
 * Notes are excluded by type because `PlaceRow` returns their popover before it asks for a path.
 * The cases listed here lead to one fixed page whatever the id; the remaining types have an
 * address of their own, built from type and id.
 */
function pathOf(type: Exclude<ImageUsage['sourceType'], 'note'>, id: number): string {
  if (type === 'project') return pages.dashboard.path
  if (type === 'map') return pages.map.path
  if (type === 'library') return pages.overview.path
  if (type === 'block') return settingsPath('blocks')
  if (type === 'profile') return pages.settings.path
  return entityPath(type, id)
}

/**
 * Shared by the note's trigger and the link, so both kinds of row look alike.
 */
const ROW = 'flex items-center gap-2 rounded-sm px-2 py-1 text-start hover:bg-(--wash)'

type Props = { readonly projectId: number; readonly imageId: number }

export function ImageUsageList({ projectId, imageId }: Props) {
  const { t } = useTranslation()
  const { data: usages, error, refetch } = useImageUsage(projectId, imageId)
  // Tested before the missing data, since a failed first load has no data either and would
  // otherwise show the skeleton with no way to retry.
  if (error) return <LoadFailure error={error} onRetry={refetch} />
  if (!usages) return <Skeleton className="h-4" />
  // a concept may have the image in its list, and show it
  const places = groupPairs(
    usages.map(usage => [`${usage.sourceType} ${usage.sourceId}`, usage] as const),
  )
  // The count is of places, not of uses: three uses, two of them in concept 7, give a count of 2
  // and two rows. The type is part of the key because a concept and a note may share an id.
  return (
    <section className="grid min-h-0 grid-rows-[auto_1fr] gap-1">
      <h3 className="font-semibold">
        {t('gallery.imageDialog.usedInWorkspace', { count: places.size })}
      </h3>
      <div className="-mx-2 grid max-h-56 grid-cols-1 content-start overflow-y-auto">
        {[...places].map(([key, uses]) => (
          <PlaceRow key={key} uses={uses} projectId={projectId} />
        ))}
      </div>
    </section>
  )
}

type PlaceRowProps = {
  readonly uses: readonly ImageUsage[]
  readonly projectId: number
}

function PlaceRow({ uses, projectId }: PlaceRowProps) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  // The uses of a group share type and id, so the first speaks for them all. The `!` relies on a
  // group never being empty.
  const { sourceType: type, sourceId: id, sourceName } = uses[0]!
  const name = t(`gallery.usage.sources.${type}`)
  const use = uses.map(({ usageType }) => t(`gallery.usage.types.${usageType}`)).join(', ')
  // A source without a name shows its type in the upper line instead, and the lower line then
  // leaves the type out so that it doesn't appear twice.
  const source = (
    <>
      <LineIcon icon={SOURCE_ICONS[type]} className="flex-none text-muted-foreground" />
      <span className="grid">
        <span className="truncate">{nameWithHint(sourceName || name, hintOf(type, id))}</span>
        <span className="text-xs text-muted-foreground">
          {sourceName ? `${name} · ${use}` : use}
        </span>
      </span>
    </>
  )
  // A note has no page of its own.
  if (type === 'note') {
    return (
      <Popover>
        <PopoverTrigger className={ROW}>{source}</PopoverTrigger>
        <PopoverContent aria-label={sourceName}>
          <NoteById id={id} projectId={projectId} />
        </PopoverContent>
      </Popover>
    )
  }
  return (
    <PageLink to={pathOf(type, id)} className={ROW}>
      {source}
    </PageLink>
  )
}
