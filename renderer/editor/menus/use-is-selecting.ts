import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'

/** True while the writer selects or drags text with the pointer, when a menu would be in the way. */
export function useIsSelecting(editor: Editor): boolean {
  const [isSelecting, setSelecting] = useState(false)
  useEffect(() => {
    const listeners = new AbortController()
    const { signal } = listeners
    const end = () => setSelecting(false)
    editor.view.dom.addEventListener('pointerdown', () => setSelecting(true), { signal })
    // moving text by drag fires no `dragend`, only a `drop`
    for (const type of ['pointerup', 'dragend', 'drop']) {
      window.addEventListener(type, end, { capture: true, signal })
    }
    // the browser fires `pointercancel` when a drag starts
    window.addEventListener('pointercancel', () => !editor.view.dragging && end(), { signal })
    return () => listeners.abort()
  }, [editor])
  return isSelecting
}
