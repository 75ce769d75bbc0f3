import type { Editor } from '@tiptap/core'
import { useEffect, useMemo, useRef, useState } from 'react'

/**
 * Whether the writer is in the text, or in a menu that was opened over it. The handlers belong on what
 * stands around all those menus in the component tree.
 */
export function useWriterPresence(editor: Editor) {
  const [isPresent, setPresent] = useState(editor.isFocused)
  const isInMenu = useRef(false)

  // between the text and a menu, focus is nowhere for a moment; another window takes nothing away
  const { look, stop } = useMemo(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = () => clearTimeout(timer)
    const look = () => {
      stop()
      timer = setTimeout(() => {
        if (document.hasFocus()) setPresent(editor.isFocused || isInMenu.current)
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

  const onFocus = () => {
    isInMenu.current = true
  }
  const onBlur = () => {
    isInMenu.current = false
    look()
  }
  return { isPresent, focusHandlers: { onFocus, onBlur } }
}
