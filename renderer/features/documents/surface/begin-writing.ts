import { focusAndType, writeTyped } from '@pages/editor/host/keys'
import { isFocusLost } from '@pages/foundation/kit/focus/steady-focus'
import { discardTyping, takeTyping } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'
import { GapCursor } from '@tiptap/pm/gapcursor'
import { Selection } from '@tiptap/pm/state'
import { type Caret, findCaret } from './last-place'

/**
 * Inserts the text that was typed while this document loaded, even if the focus is elsewhere by now. In the active
 * pane it also takes the focus if nothing else has it.
 */
export function beginWriting(editor: Editor, path: string, isActive: boolean): void {
  if (!editor.isEditable) {
    discardTyping(path)
    return
  }
  const isFree = isActive && isFocusLost()
  takeTyping((typed, hasFocus) => {
    const take = hasFocus || isFree ? focusAndType : writeTyped
    take(editor, typed)
  }, path)
}

/**
 * Restores the last caret, always below the title, since the writer continues the text and not its name. Only between
 * words, or below the table or image that ends the text, never a selected image, which the first key would replace.
 */
export function placeCaret(editor: Editor, last?: Caret): void {
  if (!editor.isEditable) return
  const { doc, tr } = editor.state
  const endOfTitle = doc.firstChild?.nodeSize ?? 0
  const place = doc.resolve(Math.max(last ? findCaret(editor, last) : 0, endOfTitle))
  // a bookmark becomes a gap cursor only where one can be
  const gap = new GapCursor(place).getBookmark().resolve(doc)
  const caret =
    gap instanceof GapCursor
      ? gap
      : (Selection.findFrom(place, 1, true) ?? Selection.findFrom(place, -1, true))
  if (caret) editor.view.dispatch(tr.setSelection(caret))
}
