import { focusAndType } from '@pages/editor/host/keys'
import { dropTyping, isTypingHeld, takeTyping } from '@pages/workspace/typed-ahead'
import { isWriterElsewhere } from '@pages/workspace/writer-place'
import { clamp } from '@shared/utils/clamp'
import type { Editor } from '@tiptap/core'
import { Selection } from '@tiptap/pm/state'
import { hasDocumentContent } from '../saves/document-content'

/**
 * Puts the caret where it was left, and always below the title: whoever begins to type writes the story
 * and not its name. A page without a word waits for the first one, and any page takes what is typed already.
 */
export function beginWriting(editor: Editor, isActive: boolean, lastCaret = 0): void {
  if (editor.isEditable) placeCaret(editor, lastCaret)
  if (!isActive) return
  const isWaiting = editor.isEditable && (isTypingHeld() || !hasDocumentContent(editor.state.doc))
  if (isWaiting && !isWriterElsewhere()) takeTyping(typed => focusAndType(editor, typed))
  else dropTyping()
}

/** Only between words: the first key would replace a picture that is selected. */
function placeCaret(editor: Editor, lastCaret: number): void {
  const { doc, tr } = editor.state
  const endOfTitle = doc.firstChild?.nodeSize ?? 0
  const place = doc.resolve(clamp(lastCaret, endOfTitle, doc.content.size))
  const caret = Selection.findFrom(place, 1, true) ?? Selection.findFrom(place, -1, true)
  if (caret) editor.view.dispatch(tr.setSelection(caret))
}
