import type { Editor } from '@tiptap/core'
import type { Selection, Transaction } from '@tiptap/pm/state'

/** Moves the caret after the selection, so that the next letter doesn't replace it. */
export function moveCaretAfterSelection(tr: Transaction): Transaction {
  // taken from the selection, since the first page loads no editor
  const kind = tr.selection.constructor as typeof Selection
  return tr.setSelection(kind.near(tr.selection.$to, -1))
}

/** Tiptap keeps the editor on the element of its text. */
export type TextElement = HTMLElement & { readonly editor?: Editor }

/** The same outside of a command. */
export function collapseSelection({ editor }: TextElement): void {
  if (!editor || editor.state.selection.empty) return
  editor.view.dispatch(moveCaretAfterSelection(editor.state.tr))
}
