import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'

/**
 * Highlights the selected text while a field over it has the focus and the browser shows no selection. The document
 * is not changed.
 */
export function useKeptSelection(editor: Editor): void {
  useEffect(() => {
    const { from, to } = editor.state.selection
    const start = editor.view.domAtPos(from)
    const end = editor.view.domAtPos(to)
    const range = new Range()
    range.setStart(start.node, start.offset)
    range.setEnd(end.node, end.offset)
    CSS.highlights.set('kept-selection', new Highlight(range))
    return () => void CSS.highlights.delete('kept-selection')
  }, [editor])
}
