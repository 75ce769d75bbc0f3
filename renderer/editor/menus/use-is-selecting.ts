import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'

/** True while the pointer is drawn over the text: a menu would only be in its way. */
export function useIsSelecting(editor: Editor): boolean {
  const [isSelecting, setSelecting] = useState(false)
  useEffect(() => {
    const text = editor.view.dom
    const begin = () => setSelecting(true)
    const end = () => setSelecting(false)
    text.addEventListener('pointerdown', begin)
    window.addEventListener('pointerup', end)
    window.addEventListener('pointercancel', end)
    return () => {
      text.removeEventListener('pointerdown', begin)
      window.removeEventListener('pointerup', end)
      window.removeEventListener('pointercancel', end)
    }
  }, [editor])
  return isSelecting
}
