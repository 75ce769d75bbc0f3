import type { Typed } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'
import type { EditorView } from '@tiptap/pm/view'

/**
 * Also focuses read-only text, which ProseMirror's `focus()` doesn't.
 * @workaround prosemirror-view 1.44.4
 */
export function focusText(view: EditorView): void {
  if (view.editable) view.focus()
  else view.dom.focus({ preventScroll: true })
}

/** Truthy when the editor has handled the key. */
export const press = ({ view }: Editor, key: string) =>
  view.someProp('handleKeyDown', handle => handle(view, new KeyboardEvent('keydown', { key })))

/** Types text as if by keyboard, so that input rules for quotes, lists and mentions run. A line break is Enter. */
export function typeKeys(editor: Editor, keys: string) {
  const { view } = editor
  for (const key of keys) {
    const { from, to } = view.state.selection
    const insert = () => view.state.tr.insertText(key)
    const isTaken =
      key === '\n'
        ? press(editor, 'Enter')
        : view.someProp('handleTextInput', handle => handle(view, from, to, key, insert))
    if (!isTaken) view.dispatch(insert())
  }
}

/** As by the keys, with all that listens for a paste. */
export const pasteInto = ({ view }: Editor, clipboardData: DataTransfer) =>
  view.dom.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))

/** Inserts what was typed and pasted before the editor was ready. */
export function writeTyped(editor: Editor, typed: Typed): void {
  for (const part of typed) {
    if (editor.isDestroyed) return
    if (typeof part === 'string') typeKeys(editor, part)
    else pasteInto(editor, part)
  }
}

export function focusAndType(editor: Editor, typed: Typed): void {
  if (!editor.isDestroyed) editor.view.focus()
  writeTyped(editor, typed)
}
