import { readAfterPause } from '@pages/editor/host/read-after-pause'
import type { Editor } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { useEffect, useState } from 'react'

/** The editor's text once it has not changed for a while; null while the writer types. */
export function useRestedDocument(editor: Editor, restMs: number): Node | null {
  const [doc, setDoc] = useState<Node | null>(editor.state.doc)
  useEffect(() => {
    const read = () => setDoc(editor.state.doc)
    read()
    return readAfterPause(editor, restMs, read, () => setDoc(null))
  }, [editor, restMs])
  return doc
}
