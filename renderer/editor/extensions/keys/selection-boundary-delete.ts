import { Extension } from '@tiptap/core'
import {
  type EditorState,
  Plugin,
  Selection,
  TextSelection,
  type Transaction,
} from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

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

  addProseMirrorPlugins: () => [new Plugin({ props: { handleKeyPress: selectUpToBorder } })],
})

/**
 * What comes next then changes the selected words, and the next block stays whole. An empty last line goes with them:
 * it would keep its old alignment when the whole text is selected and centred.
 */
export function selectUpToBorder({ state: { doc, selection, tr }, dispatch }: EditorView): false {
  const { $from, $to } = selection
  const endsAtStart = selection instanceof TextSelection && $to.parentOffset === 0
  const isEmptyEnd = $to.pos === Selection.atEnd(doc).to
  if (!endsAtStart || isEmptyEnd || $from.sameParent($to)) return false
  const end = Selection.findFrom(doc.resolve($to.before()), -1)
  if (end instanceof TextSelection && end.head > $from.pos)
    dispatch(tr.setSelection(TextSelection.create(doc, $from.pos, end.head)))
  return false
}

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
