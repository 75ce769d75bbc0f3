import { focusAndType, writeTyped } from '@pages/editor/host/keys'
import { dropTyping, isTypingHeld, takeTyping } from '@pages/workspace/typed-ahead'
import { isWriterElsewhere } from '@pages/workspace/writer-place'
import { clamp } from '@shared/utils/clamp'
import type { Editor } from '@tiptap/core'
import { Selection } from '@tiptap/pm/state'
import { hasDocumentContent } from '../saves/document-content'

/**
 * A page without a word waits for the first one. Any page takes what was typed for it while it was loading,
 * even when the writer is elsewhere by now.
 */
export function beginWriting(editor: Editor, path: string, isActive: boolean): void {
  if (!editor.isEditable) {
    dropTyping(path)
    return
  }
  const isWaiting = isTypingHeld(path) || !hasDocumentContent(editor.state.doc)
  const takesFocus = isActive && isWaiting && !isWriterElsewhere()
  takeTyping(typed => (takesFocus ? focusAndType : writeTyped)(editor, typed), path)
}

/**
 * Puts the caret where it was left, and always below the title: whoever begins to type writes the story
 * and not its name. Only between words: the first key would replace a picture that is selected.
 */
export function placeCaret(editor: Editor, lastCaret = 0): void {
  if (!editor.isEditable) return
  const { doc, tr } = editor.state
  const endOfTitle = doc.firstChild?.nodeSize ?? 0
  const place = doc.resolve(clamp(lastCaret, endOfTitle, doc.content.size))
  const caret = Selection.findFrom(place, 1, true) ?? Selection.findFrom(place, -1, true)
  if (caret) editor.view.dispatch(tr.setSelection(caret))
}
