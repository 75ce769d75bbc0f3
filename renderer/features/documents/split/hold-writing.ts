import { writeTyped } from '@pages/editor/host/keys'
import { whenHandsRest } from '@pages/foundation/saves/resting-hands'
import { dropTyping, holdTyping, takeTyping } from '@pages/workspace/typed-ahead'
import type { Editor } from '@tiptap/core'

/** Words typed during a split would be in neither half, or in the place of those that move. They wait. */
export function holdWriting(editor: Editor): void {
  editor.setEditable(false, false)
  holdTyping({ takesFocus: true })
}

/** Goes on with what was typed meanwhile, behind the words that were to move. */
export function goOnWriting(editor: Editor): void {
  if (editor.isDestroyed) {
    // on a page without a text, nothing takes the words; what the writer asks for next has its own by then
    void whenHandsRest().then(() => dropTyping())
    return
  }
  editor.setEditable(true, false)
  const isLeft = editor.view.dom.closest('[data-to-come]') !== null
  if (isLeft) return
  takeTyping(typed => {
    // A locked text cannot hold the focus, nor take it back from the dialog that asked about it.
    const { activeElement, body } = document
    const isFocusAdrift = activeElement === body || editor.view.dom.contains(activeElement)
    if (isFocusAdrift) editor.view.focus()
    if (typed.length === 0) return
    editor.commands.setTextSelection(editor.state.selection.to)
    writeTyped(editor, typed)
  })
}
