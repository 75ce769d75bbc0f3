import { holdTypingInPopup, takeTyping } from '@pages/workspace/typed-ahead'
import type { Editor } from '@tiptap/core'
import { useEffect, useRef } from 'react'
import { focusAndType } from '../host/keys'

/**
 * For a popup over the text that has to store something before it changes the text. Returns a function that
 * keeps what is typed from then on: it is meant for the text, where `changeText` takes it. After a failure, or
 * when the writer leaves the popup first, the words are given back.
 */
export function useKeptTyping({ isError }: { readonly isError: boolean }): () => void {
  const drop = useRef<() => void>(undefined)
  useEffect(() => {
    if (isError) drop.current?.()
  }, [isError])
  useEffect(() => () => drop.current?.(), [])
  return () => {
    drop.current = holdTypingInPopup()
  }
}

/** Changes the text, and goes on there with what was typed meanwhile. */
export const changeText = (editor: Editor, change: () => void): void =>
  takeTyping(typed => {
    change()
    focusAndType(editor, typed)
  })
