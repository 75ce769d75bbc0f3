import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'

/**
 * Keeps the selected words marked while a field over the text has the focus, which takes the browser's
 * own mark away. The text itself is not touched.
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
