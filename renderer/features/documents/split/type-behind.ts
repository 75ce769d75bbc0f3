import { writeTyped } from '@pages/editor/host/keys'
import { collapseSelection } from '@pages/foundation/kit/focus/caret-after-selection'
import { takeTyping, typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'
import { whileLocked } from '../surface/while-locked'

/**
 * Adds what is typed while a segment is split after the words that were to move. It would end up in neither half
 * otherwise, or replace those words.
 */
export async function typeBehind(editor: Editor, work: () => Promise<void>): Promise<void> {
  await typeMeanwhile(() => whileLocked(editor, work))
  takeTyping((typed, hasFocus) => {
    if (editor.isDestroyed) return
    if (hasFocus) editor.view.focus()
    if (typed.length === 0) return
    collapseSelection(editor.view.dom)
    writeTyped(editor, typed)
  })
}
