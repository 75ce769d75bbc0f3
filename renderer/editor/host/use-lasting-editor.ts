import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'

/** A drawing that has not come to the screen by then was thrown away. */
const NEVER_SHOWN_MS = 5 * 60_000

/**
 * Makes an editor once, and ends it with its component. The framework's own hook ends one that is not on
 * screen a millisecond after it was made: on a busy computer a chapter then opens with a dead editor.
 */
export function useLastingEditor(create: () => Editor): Editor {
  const [life] = useState(() => {
    const editor = create()
    return { editor, end: setTimeout(() => editor.destroy(), NEVER_SHOWN_MS) }
  })
  useEffect(() => {
    clearTimeout(life.end)
    return () => {
      // the effects of those around it, which end after this one, still need it
      life.end = setTimeout(() => life.editor.destroy())
    }
  }, [life])
  return life.editor
}
