import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'

/** True while the pointer is drawn over the text, or drags words of it: a menu would only be in its way. */
export function useIsSelecting(editor: Editor): boolean {
  const [isSelecting, setSelecting] = useState(false)
  useEffect(() => {
    const listeners = new AbortController()
    const { signal } = listeners
    const end = () => setSelecting(false)
    editor.view.dom.addEventListener('pointerdown', () => setSelecting(true), { signal })
    // dragged words that are moved have no end of their drag, only a drop
    for (const type of ['pointerup', 'dragend', 'drop']) {
      window.addEventListener(type, end, { capture: true, signal })
    }
    // the browser cancels the pointer as soon as it drags
    window.addEventListener('pointercancel', () => !editor.view.dragging && end(), { signal })
    return () => listeners.abort()
  }, [editor])
  return isSelecting
}
