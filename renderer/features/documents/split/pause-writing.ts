import { writeTyped } from '@pages/editor/host/keys'
import { bufferTyping, discardTyping, takeTyping } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'

/**
 * Buffers what is typed while a segment is split. Without this it would end up in neither half, or replace the words
 * that move.
 */
export function pauseWriting(editor: Editor): void {
  editor.setEditable(false, false)
  bufferTyping()
}

/** Adds what was typed meanwhile after the words that were to move. */
export function resumeWriting(editor: Editor): void {
  if (editor.isDestroyed) {
    discardTyping()
    return
  }
  editor.setEditable(true, false)
  takeTyping((typed, hasFocus) => {
    if (hasFocus) editor.view.focus()
    if (typed.length === 0) return
    editor.commands.setTextSelection(editor.state.selection.to)
    writeTyped(editor, typed)
  })
}
