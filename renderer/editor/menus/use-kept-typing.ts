import { dropTyping, holdTypingInPopup, takeTyping } from '@pages/workspace/typed-ahead'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent } from 'react'
import { focusAndType } from '../host/keys'

type Saving = { readonly isPending: boolean; readonly isError: boolean }

/**
 * For a popup over the text that has to store something before it changes the text. Returns a function that
 * keeps what is typed from then on: it is meant for the text, where `changeText` takes it.
 */
export function useKeptTyping({ isPending, isError }: Saving): () => void {
  useEffect(() => {
    if (isError) dropTyping()
  }, [isError])
  const leave = useEffectEvent(() => {
    if (isPending) dropTyping()
  })
  useEffect(() => () => leave(), [])
  return holdTypingInPopup
}

/** Changes the text, and goes on there with what was typed meanwhile. */
export const changeText = (editor: Editor, change: () => void): void =>
  takeTyping(typed => {
    change()
    focusAndType(editor, typed)
  })
