import type { Editor } from '@tiptap/core'
import { type FocusEvent, useEffect, useMemo, useRef, useState } from 'react'

/**
 * Whether the writer is in the text, or in a menu that was opened over it. The handlers belong on what
 * stands around all those menus in the component tree.
 */
export function useWriterPresence(editor: Editor) {
  const [isPresent, setPresent] = useState(editor.isFocused)
  const focusedInMenu = useRef<Element>(null)

  // between the text and a menu, focus is nowhere for a moment; another window takes nothing away
  const { look, stop } = useMemo(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = () => clearTimeout(timer)
    const look = () => {
      stop()
      timer = setTimeout(() => {
        // what is removed with the focus in it, as a note that is closed, never tells of its blur
        const isInMenu = focusedInMenu.current?.isConnected === true
        if (document.hasFocus()) setPresent(editor.isFocused || isInMenu)
      })
    }
    return { look, stop }
  }, [editor])

  useEffect(() => {
    editor.on('focus', look)
    editor.on('blur', look)
    return () => {
      editor.off('focus', look)
      editor.off('blur', look)
      stop()
    }
  }, [editor, look, stop])

  const onFocus = ({ target }: FocusEvent) => {
    focusedInMenu.current = target
  }
  const onBlur = () => {
    focusedInMenu.current = null
    look()
  }
  return { isPresent, focusHandlers: { onFocus, onBlur } }
}
