import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { readAfterPause } from '../host/read-after-pause'
import { scrollerOf } from '../host/scroller'
import { DocumentOutlinePanel } from './document-outline-panel'
import {
  areSameHeadings,
  type HeadingElement,
  previewTextAfter,
  readHeadings,
} from './heading-elements'
import { useActiveHeading } from './use-active-heading'

const SETTLED_MS = 150

/** The outline of the edited text, if its screen has a place for it. */
export function EditorDocumentOutline({ editor }: { readonly editor: Editor }) {
  const headings = useHeadings(editor)
  const [activeIndex, setActiveIndex] = useActiveHeading(headings, () =>
    scrollerOf(editor.view.dom),
  )
  const place = editor.isDestroyed
    ? null
    : editor.view.dom.closest('[data-document-outline-host="true"]')
  // an outline with only the title is useless
  const leadsSomewhere = headings.some(({ element }) => !element.dataset.entityHeading)
  if (!leadsSomewhere || !place) return null

  const navigate = (index: number) => {
    const element = headings[index]?.element
    if (!element?.isConnected) return
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
    element.scrollIntoView({ block: 'start', behavior: isCalm ? 'auto' : 'smooth' })
    setActiveIndex(index)
  }
  return createPortal(
    <DocumentOutlinePanel
      headings={headings}
      activeIndex={activeIndex}
      onNavigate={navigate}
      getPreviewText={index => previewTextAfter(headings[index]!.element, editor.view.dom)}
    />,
    place,
  )
}

/** Updated after a pause in typing. */
function useHeadings(editor: Editor): readonly HeadingElement[] {
  const [headings, setHeadings] = useState<readonly HeadingElement[]>([])
  useEffect(() => {
    const read = () => {
      const found = editor.isDestroyed ? [] : readHeadings(editor.view.dom)
      setHeadings(known => (areSameHeadings(known, found) ? known : found))
    }
    const frame = requestAnimationFrame(read)
    const stop = readAfterPause(editor, SETTLED_MS, read)
    editor.on('mount', read)
    return () => {
      cancelAnimationFrame(frame)
      stop()
      editor.off('mount', read)
    }
  }, [editor])
  return headings
}
