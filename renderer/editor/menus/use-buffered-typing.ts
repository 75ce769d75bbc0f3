import { bufferTyping, discardTyping, takeTyping } from '@pages/workspace/typing/typed-ahead'
import type { Editor } from '@tiptap/core'
import { useEffect } from 'react'
import { focusAndType, writeTyped } from '../host/keys'

/**
 * For a popup over the text that stores something before it changes the text. The returned function buffers typing
 * from then on, and `changeText` adds it to the text. After a failure, the focus returns to the popup.
 */
export function useBufferedTyping({ isError }: { readonly isError: boolean }): () => void {
  useEffect(() => {
    if (isError) discardTyping()
  }, [isError])
  return () => bufferTyping(undefined, document.activeElement?.closest('.popup') ?? undefined)
}

/** Changes the text, and then types what was buffered meanwhile. */
export const changeText = (editor: Editor, change: () => void): void =>
  takeTyping((typed, hasFocus) => {
    change()
    // the focus stays where it is if the writer has moved on
    if (hasFocus) focusAndType(editor, typed)
    else writeTyped(editor, typed)
  })
