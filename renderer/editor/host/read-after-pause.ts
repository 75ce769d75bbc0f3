import type { Editor, EditorEvents } from '@tiptap/core'

/** Calls `read` once the text has changed and then rested for this long. Returns a function that ends this. */
export function readAfterPause(
  editor: Editor,
  pauseMs: number,
  read: () => void,
  onChange?: () => void,
) {
  let timer: ReturnType<typeof setTimeout> | undefined
  // "transaction" also reports loaded text, "update" does not
  const wait = ({ transaction }: EditorEvents['transaction']) => {
    if (!transaction.docChanged) return
    onChange?.()
    clearTimeout(timer)
    timer = setTimeout(read, pauseMs)
  }
  editor.on('transaction', wait)
  return () => {
    clearTimeout(timer)
    editor.off('transaction', wait)
  }
}
