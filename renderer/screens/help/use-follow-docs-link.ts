/*
 * Decides where a click in a help page leads: to a new tab, another page, a heading or the top of
 * the same page. What `resolveDocsLink` doesn't recognise is left to the general Markdown handler.
 */
import { resolveDocsLink } from '@pages/features/help/catalogue/docs-links'
import { docsPath } from '@pages/features/help/catalogue/docs-path'
import { followMarkdownLink, markdownHrefAt } from '@pages/features/markdown/follow-markdown-link'
import { useGoTo, useOpenTab, wantsNewTab } from '@pages/workspace/navigation'
import type { MouseEvent, RefObject } from 'react'
import { scrollToHeading } from './scroll-to-heading'

/** A click handler for the element around a help page: its links lead to pages, headings and the web. */
export function useFollowDocsLink(slug: string, scrollRef: RefObject<HTMLElement | null>) {
  const goTo = useGoTo()
  const openTab = useOpenTab()
  return (event: MouseEvent<HTMLElement>) => {
    // The right button also arrives through `auxclick` and must stay free for the context menu.
    const isContextClick = event.button === 2
    if (isContextClick) return
    const target = resolveDocsLink(markdownHrefAt(event) ?? '', slug)
    if (!target) return followMarkdownLink(event)
    event.preventDefault()
    // The wish for a new tab comes first, so it also holds for links to the current page.
    if (wantsNewTab(event)) openTab(docsPath(target.slug))
    else if (target.slug !== slug) goTo(docsPath(target.slug), { hash: target.fragment })
    else if (target.fragment) scrollToHeading(scrollRef.current, target.fragment)
    else scrollRef.current?.scrollTo({ top: 0 })
  }
}
