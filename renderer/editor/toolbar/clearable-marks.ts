import type { EditorState } from '@tiptap/pm/state'

/** Whether anything at the caret, or in the selection, stands out from plain text. */
export function hasClearableMarks({ doc, selection, storedMarks }: EditorState): boolean {
  const { from, to, empty, $from } = selection
  if (empty) return (storedMarks ?? $from.marks()).length > 0
  let isMarked = false
  doc.nodesBetween(from, to, ({ isText, marks }) => {
    isMarked ||= isText && marks.length > 0
    return !isMarked
  })
  return isMarked
}
