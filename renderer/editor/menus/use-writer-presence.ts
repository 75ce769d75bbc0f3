import type { Editor } from '@tiptap/core'
import { type FocusEvent, useEffect, useMemo, useRef, useState } from 'react'

/**
 * Whether the text or a menu over it has the focus. Attach the handlers to a common React ancestor of all those
 * menus.
 */
export function useWriterPresence(editor: Editor) {
  const [isPresent, setPresent] = useState(editor.isFocused)
  const focusedInMenu = useRef<Element>(null)

  // the focus is on nothing for a moment between the text and a menu, and a blurred window keeps it
  const { look, stop } = useMemo(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = () => clearTimeout(timer)
    const look = () => {
      stop()
      timer = setTimeout(() => {
        // an element that is removed while focused fires no `blur`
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
