import type { Editor } from '@tiptap/core'

/** Truthy when the editor has taken the key. */
export const press = ({ view }: Editor, key: string) =>
  view.someProp('handleKeyDown', handle => handle(view, new KeyboardEvent('keydown', { key })))

/** Types as the keyboard does, so that quotes, lists and mentions come out the same. A line break is Enter. */
export function typeKeys(editor: Editor, keys: string) {
  const { view } = editor
  for (const key of keys) {
    const { from, to } = view.state.selection
    const insert = () => view.state.tr.insertText(key, from, to)
    const isTaken =
      key === '\n'
        ? press(editor, 'Enter')
        : view.someProp('handleTextInput', handle => handle(view, from, to, key, insert))
    if (!isTaken) view.dispatch(insert())
  }
}

/** For what was typed before the editor was there. */
export function focusAndType(editor: Editor, typed: string): void {
  if (editor.isDestroyed) return
  editor.view.focus()
  typeKeys(editor, typed)
}
