import { Extension } from '@tiptap/core'
import {
  type EditorState,
  NodeSelection,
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
      const { view } = this.editor
      if (selectDeletedWords(view)) return false
      const transaction = buildSelectionBoundaryDelete(view.state)
      if (transaction) view.dispatch(transaction)
      return transaction !== null
    }
    return { Backspace: deleteSelected, Delete: deleteSelected }
  },

  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleKeyPress: selectUpToBorder,
        // there is no keypress before a dead key or an input method replaces the selection
        handleKeyDown: (view, { key, keyCode }) =>
          (key === 'Dead' || keyCode === 229) && selectUpToBorder(view),
      },
    }),
  ],
})

/**
 * What comes next then changes the selected words, and the next block stays whole. So do dividers and pictures above
 * it, over which no selection is drawn. An empty last line goes with the words: it would keep its old alignment when
 * the whole text is selected and centred.
 */
export function selectUpToBorder({ state: { doc, selection, tr }, dispatch }: EditorView): false {
  const { $from, $to } = selection
  const endsAtStart = selection instanceof TextSelection && $to.parentOffset === 0
  const isEmptyEnd = $to.pos === Selection.atEnd(doc).to
  if (!endsAtStart || isEmptyEnd || $from.sameParent($to)) return false
  const $border = doc.resolve($to.before())
  const end = Selection.findFrom($border, -1, true)!.head
  const isBelowNode = Selection.findFrom($border, -1) instanceof NodeSelection
  if (end > $from.pos || isBelowNode)
    dispatch(tr.setSelection(TextSelection.create(doc, $from.pos, end)))
  return false
}

/**
 * The same for words that are deleted from within a line on. From its start on, whole scenes go with their divider.
 * True if the selection has changed.
 */
export function selectDeletedWords(view: EditorView): boolean {
  const { selection } = view.state
  const { parent, parentOffset } = selection.$from
  if (parentOffset > 0 && parentOffset < parent.content.size) selectUpToBorder(view)
  return view.state.selection !== selection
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
