import { Extension } from '@tiptap/core'
import { type EditorState, TextSelection, type Transaction } from '@tiptap/pm/state'

/** Doesn't join the next block if the selection ends at its very start, as pointer selections often do. */
export const SelectionBoundaryDelete = Extension.create({
  name: 'selectionBoundaryDelete',
  priority: 1000,

  addKeyboardShortcuts() {
    const deleteSelected = () => {
      const { state, view } = this.editor
      const transaction = buildSelectionBoundaryDelete(state)
      if (transaction) view.dispatch(transaction)
      return transaction !== null
    }
    return { Backspace: deleteSelected, Delete: deleteSelected }
  },
})

export function buildSelectionBoundaryDelete({ selection, tr }: EditorState): Transaction | null {
  const { $from, $to, empty } = selection
  const isTextSelection = selection instanceof TextSelection && !empty
  if (!isTextSelection || $from.sameParent($to) || !$to.parent.isTextblock) return null
  const endsAtStart = $to.parentOffset === 0
  if (!endsAtStart || $from.parentOffset === 0) return null
  const end = $to.before()
  const isJustTheBorder = $from.parentOffset === $from.parent.content.size && $from.after() === end
  if (isJustTheBorder) return null
  tr.delete($from.pos, end)
  return tr.setSelection(TextSelection.create(tr.doc, $from.pos)).scrollIntoView()
}
