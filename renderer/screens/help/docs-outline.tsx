/*
 * Builds the outline from the rendered headings below `scrollRef`, marks the active one and
 * scrolls to the one chosen.
 */
import { DocumentOutlinePanel } from '@pages/editor/outline/document-outline-panel'
import {
  type HeadingElement,
  previewTextAfter,
  readHeadings,
} from '@pages/editor/outline/heading-elements'
import { useActiveHeading } from '@pages/editor/outline/use-active-heading'
import { useTranslation } from '@pages/foundation/texts/translate'
import { type RefObject, useEffect, useState } from 'react'

type DocsOutlineProps = { readonly scrollRef: RefObject<HTMLElement | null> }

/** The headings of a help page, as those of a document stand beside it. */
export function DocsOutline({ scrollRef }: DocsOutlineProps) {
  const { t } = useTranslation()
  const [headings, setHeadings] = useState<readonly HeadingElement[]>([])
  // The ref is filled by the time effects run, so the first render has no headings and shows
  // nothing. They are read once per mount: another page needs a new outline, which the `key` in
  // `DocsPage` brings about.
  useEffect(() => {
    if (scrollRef.current) setHeadings(readHeadings(scrollRef.current))
  }, [scrollRef])
  const [activeIndex] = useActiveHeading(headings, () => scrollRef.current)
  if (headings.length === 0) return null

  const previewOf = ({ element }: HeadingElement) => {
    // The scroller is a `section` too, so the selector asks for one inside the article; the title
    // has none around it.
    const isPageTitle = !element.closest('.help-article section')
    return isPageTitle ? '' : previewTextAfter(element, scrollRef.current!)
  }
  return (
    <DocumentOutlinePanel
      label={t('topbarSettings.showDocumentOutline')}
      headings={headings}
      activeIndex={activeIndex}
      onNavigate={index => headings[index]?.element.scrollIntoView({ block: 'start' })}
      getPreviewText={index => previewOf(headings[index]!)}
    />
  )
}
