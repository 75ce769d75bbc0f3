import type { Editor } from '@tiptap/core'
import { keydownHandler } from '@tiptap/pm/keymap'
import { useEffect, useEffectEvent } from 'react'

/**
 * Handles a key that is typed into the text, such as "Alt-Enter", before the text and its toolbars do.
 * They don't receive it when `run` returns true.
 */
export function useKeyInText(editor: Editor, key: string, run: () => boolean): void {
  const answer = useEffectEvent(run)
  useEffect(() => {
    const { view } = editor
    const text = view.dom
    const handle = keydownHandler({ [key]: () => answer() })
    const listen = (event: KeyboardEvent) => {
      if (event.target !== text || !handle(view, event)) return
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    text.addEventListener('keydown', listen, true)
    return () => text.removeEventListener('keydown', listen, true)
  }, [editor, key])
}
