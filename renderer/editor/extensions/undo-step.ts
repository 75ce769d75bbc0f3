import { closeHistory } from '@tiptap/pm/history'
import type { Transaction } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/** Dispatches a change as one undo step, which takes back nothing that is typed right before or after it. */
export function dispatchAsUndoStep(view: EditorView, transaction: Transaction): void {
  view.dispatch(closeHistory(transaction))
  view.dispatch(closeHistory(view.state.tr))
}
