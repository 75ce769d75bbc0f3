import { proseMarks, showMarks } from '@pages/editor/extensions/marked-ranges'
import {
  buildProseHighlights,
  markNearWindow,
  type ProseHighlightRequest,
  scrollProseHighlightIntoView,
} from '@pages/editor/proofing/prose-highlights'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { useEffect, useMemo, useRef, useState } from 'react'

export type Choice = ReturnType<typeof useChoice>

/** The one figure that the writer has picked, marked in the text anew after each pause. */
export function useChoice(editor: Editor, restedDoc: Node | null, language: string | null) {
  const [chosen, setChosen] = useState<ProseHighlightRequest | null>(null)
  /** Only a new choice scrolls the text. */
  const shown = useRef<ProseHighlightRequest>(null)
  useEffect(() => {
    if (editor.isDestroyed || !chosen || !restedDoc) return
    const marks = buildProseHighlights(editor.state.doc, chosen, language)
    if (shown.current !== chosen) scrollProseHighlightIntoView(editor.view, marks)
    shown.current = chosen
    return markNearWindow(editor.view, marks)
  }, [editor, chosen, restedDoc, language])
  useEffect(() => {
    if (!chosen) return
    return () => {
      if (!editor.isDestroyed) showMarks(editor.view, proseMarks, [])
    }
  }, [editor, chosen])
  return useMemo(
    () => ({
      /** Props of the button that picks a figure, and drops it when pressed again. */
      buttonFor(request: ProseHighlightRequest) {
        const isChosen = chosen !== null && JSON.stringify(request) === JSON.stringify(chosen)
        return { 'aria-pressed': isChosen, onClick: () => setChosen(isChosen ? null : request) }
      },
    }),
    [chosen],
  )
}
