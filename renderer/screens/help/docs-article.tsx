/*
 * Renders a help page in one scrolling region: title, introduction, sections and links to the
 * neighbours in reading order, with an outline beside it if the preferences ask for one.
 * `scrollRef` ties the parts together: the outline reads its headings from that element, and both
 * the link handler and the fragment effect scroll inside it.
 */
import { docsReadingSequence } from '@pages/features/help/catalogue/docs-catalogue'
import { hasDocsVideo } from '@pages/features/help/catalogue/docs-media'
import type { DocsPageRecord, DocsPageSection } from '@pages/features/help/catalogue/docs-page'
import { docsPath } from '@pages/features/help/catalogue/docs-path'
import { docsPageVideos } from '@pages/features/help/catalogue/docs-videos'
import { useEditorViewPreferences } from '@pages/foundation/data/preferences/editor-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PageLink } from '@pages/workspace/navigation'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { usePane } from '@pages/workspace/pane'
import { DEFAULT_EDITOR_VIEW_PREFERENCES } from '@shared/preferences/editor-view-preferences'
import { useLocation } from '@tanstack/react-router'
import { type RefObject, useEffect, useRef } from 'react'
import { DocsMarkdown } from './docs-markdown'
import { DocsOutline } from './docs-outline'
import { DocsVideo } from './docs-video'
import { docsIllustrations } from './illustrations/docs-illustrations'
import { scrollToHeading } from './scroll-to-heading'
import { useFollowDocsLink } from './use-follow-docs-link'

type DocsArticleProps = { readonly page: DocsPageRecord }

/** A help page with its outline. Each page is a new article, which begins at its top. */
export function DocsArticle({ page }: DocsArticleProps) {
  const scrollRef = useRef<HTMLDivElement>(null)
  // Bound to `click` and `auxclick`, since browsers report the middle button through the latter.
  // The capture phase lets it act before any handler on the links themselves.
  const followLink = useFollowDocsLink(page.slug, scrollRef)
  useScrollToFragment(scrollRef)
  // `useShowsOutline()` stands left of `&&`, so the hook is called on every render, as React
  // requires.
  return (
    <div className="relative min-h-0 flex-1">
      {useShowsOutline() && <DocsOutline scrollRef={scrollRef} />}
      <section
        ref={scrollRef}
        data-testid="docs-scroll"
        aria-label={page.title}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll the page
        tabIndex={0}
        className="h-full -outline-offset-2 overflow-y-auto"
        onClickCapture={followLink}
        onAuxClickCapture={followLink}
      >
        <article className="help-article">
          <h1>{page.title}</h1>
          <DocsMarkdown content={page.introduction} codeComponents={docsIllustrations} />
          {page.sections.map(section => (
            <Section key={section.id} slug={page.slug} section={section} />
          ))}
          <Neighbours page={page} />
        </article>
      </section>
    </div>
  )
}

/**
 * The `id` on the wrapping element is what fragments and `scrollToHeading` look for. Level 2
 * becomes `h2` and any other level `h3`.
 */
function Section({ slug, section }: { readonly slug: string; readonly section: DocsPageSection }) {
  const Heading = section.level === 2 ? 'h2' : 'h3'
  // A page has at most one film here, tied to one section by id. It is drawn under that section
  // alone, and only if `hasDocsVideo` knows it.
  const video = docsPageVideos[slug]
  return (
    <section id={section.id}>
      <Heading>{section.title}</Heading>
      <DocsMarkdown content={section.content} codeComponents={docsIllustrations} />
      {video?.section === section.id && hasDocsVideo(video.id) && <DocsVideo id={video.id} />}
    </section>
  )
}

/** The address is that of the active pane; the other one keeps its place. */
function useScrollToFragment(scrollRef: RefObject<HTMLElement | null>) {
  const { isActive } = usePane()
  // An inactive pane selects an empty string, which the effect skips. When the pane becomes active
  // the value changes to the hash, so the effect runs then.
  const fragment = useLocation({ select: ({ hash }) => (isActive ? hash : '') })
  useEffect(() => {
    // The hash may be percent-encoded while element ids are plain text: `caf%C3%A9` has to become
    // `café` to match.
    if (fragment) scrollToHeading(scrollRef.current, decodeURIComponent(fragment))
  }, [fragment, scrollRef])
}

function useShowsOutline() {
  // The defaults stand in until the preferences have loaded.
  const { data = DEFAULT_EDITOR_VIEW_PREFERENCES } = useEditorViewPreferences(useOpenProjectId())
  return data.showDocumentOutline
}

function Neighbours({ page }: DocsArticleProps) {
  const { t } = useTranslation()
  // Found by identity, so `page` must be the very record that the sequence holds. A page outside
  // the sequence gives -1 and gets no links.
  const position = docsReadingSequence.indexOf(page)
  if (position < 0) return null
  // Past either end the lookup gives undefined. On the first page an empty `span` replaces the
  // link, so that `next` stays the second child.
  const previous = docsReadingSequence[position - 1]
  const next = docsReadingSequence[position + 1]
  return (
    <nav aria-label={t('navigation.docsPages')} className="help-neighbours">
      {previous ? <PageLink to={docsPath(previous.slug)}>← {previous.title}</PageLink> : <span />}
      {next && <PageLink to={docsPath(next.slug)}>{next.title} →</PageLink>}
    </nav>
  )
}
