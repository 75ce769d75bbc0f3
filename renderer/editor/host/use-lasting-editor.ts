import type { Editor } from '@tiptap/core'
import { useEffect, useState } from 'react'

/** React may discard a render without running effects; destroy its editor after this time. */
const NEVER_SHOWN_MS = 5 * 60_000

/**
 * Creates an editor once and destroys it on unmount. Tiptap's `useEditor` destroys an editor that has not mounted
 * within a millisecond, so on a busy computer a chapter could open with a destroyed one.
 * @workaround @tiptap/react 3.35.3
 */
export function useLastingEditor(create: () => Editor): Editor {
  const [life] = useState(() => {
    const editor = create()
    return { editor, end: setTimeout(() => editor.destroy(), NEVER_SHOWN_MS) }
  })
  useEffect(() => {
    clearTimeout(life.end)
    return () => {
      // deferred: the effect cleanups that run after this one still use the editor
      life.end = setTimeout(() => life.editor.destroy())
    }
  }, [life])
  return life.editor
}
