/*
 * Feeds keys to the editor's plugins as if typed, and inserts the text that none of them handles.
 */
import type { Editor } from '@tiptap/core'

/** Truthy when the editor has taken the key. */
export const press = ({ view }: Editor, key: string) =>
  view.someProp('handleKeyDown', handle => handle(view, new KeyboardEvent('keydown', { key })))

export function typeKeys({ view }: Editor, keys: string) {
  for (const key of keys) {
    // Read anew for each key, because the previous one moved the caret.
    const { from, to } = view.state.selection
    const insert = () => view.state.tr.insertText(key, from, to)
    if (!view.someProp('handleTextInput', handle => handle(view, from, to, key, insert))) {
      view.dispatch(insert())
    }
  }
}
