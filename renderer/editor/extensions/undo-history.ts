import { history } from '@tiptap/pm/history'
import { EditorState } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/** All history plugins have the same key, so this one reads the history of every editor. */
export const undoHistory = history()

/** Gives the text the undo history of another state of the same document. */
export function setUndoHistory(view: EditorView, from: EditorState): void {
  // prosemirror-history takes a new history from this meta, as when it undoes
  const change = { historyState: undoHistory.getState(from) }
  view.dispatch(view.state.tr.setMeta(undoHistory, change))
}

export const clearUndoHistory = (view: EditorView) =>
  setUndoHistory(view, EditorState.create({ doc: view.state.doc, plugins: [undoHistory] }))
