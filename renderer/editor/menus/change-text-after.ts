import { takeTyping, typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'
import { focusAndType, writeTyped } from '../host/keys'

/**
 * For a popup over the text that stores something before it changes the text. What is typed meanwhile is written behind
 * the change. If the writer closes the popup before that, the text stays as it is.
 */
export async function changeTextAfter<Stored>(
  editor: Editor,
  store: () => Promise<Stored>,
  change: (stored: Stored) => void,
): Promise<void> {
  const popup = document.activeElement?.closest('.popup')
  const stored = await (popup ? typeMeanwhile(store, { within: popup }) : store())
  takeTyping((typed, hasFocus) => {
    const isClosed = popup && (!popup.isConnected || popup.matches('[data-closed]'))
    if (!isClosed) change(stored)
    // the focus stays where it is if the writer has moved on
    if (hasFocus) focusAndType(editor, typed)
    else writeTyped(editor, typed)
  })
}
