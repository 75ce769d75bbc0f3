import { EditorPage } from '@pages/editor/host/editor-page'
import type { RichContentNode } from '@shared/content/rich-content'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { useReducedMotion } from 'motion/react'
import { memo, useLayoutEffect, useRef } from 'react'
import type { TextChange } from '../changes/text-change'
import { showMarked, useMarkedView } from './use-marked-view'

type Props = {
  readonly content: RichContentNode
  readonly changes: readonly TextChange[]
  readonly comparisonSide?: 'older' | 'current'
  readonly appearance: EditorAppearanceValues
  readonly label: string
}

/** A saved text with its marks, scrolled to the first of them. */
export const RevisionText = memo(function RevisionText({
  content,
  changes,
  comparisonSide,
  appearance,
  label,
}: Props) {
  const editor = useMarkedView(appearance, label)
  const pane = useRef<HTMLDivElement>(null)
  const isCalm = useReducedMotion()
  useLayoutEffect(() => {
    const isOpening = editor.isEmpty
    showMarked(editor, editor.schema.nodeFromJSON(content), changes, comparisonSide === 'older')
    if (pane.current) revealFirstChange(pane.current, isCalm || isOpening ? 'instant' : 'smooth')
  }, [editor, content, changes, comparisonSide, isCalm])
  return (
    <div
      ref={pane}
      className="history-text"
      // a picture above the change has no height until then
      onLoadCapture={({ currentTarget }) => revealFirstChange(currentTarget, 'instant')}
    >
      <EditorPage editor={editor} />
    </div>
  )
})

/** A change that begins closer than this to the lower edge shows too little of itself. */
const LEAST_SHOWN_PX = 48

function revealFirstChange(pane: HTMLElement, behavior: ScrollBehavior) {
  const change = pane.querySelector('[data-history-change]')
  if (!change) return
  const top = change.getBoundingClientRect().top - pane.getBoundingClientRect().top
  if (top >= 0 && top <= pane.clientHeight - LEAST_SHOWN_PX) return
  pane.scrollTo({ top: pane.scrollTop + top - pane.clientHeight / 2, behavior })
}
