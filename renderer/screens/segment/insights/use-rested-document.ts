import type { Editor, EditorEvents } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { useEffect, useState } from 'react'

/** The editor's text once it has not changed for a while; null while the writer types. */
export function useRestedDocument(editor: Editor, restMs: number): Node | null {
  const [doc, setDoc] = useState<Node | null>(editor.state.doc)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const wait = ({ transaction }: EditorEvents['transaction']) => {
      if (!transaction.docChanged) return
      clearTimeout(timer)
      setDoc(null)
      timer = setTimeout(() => setDoc(editor.state.doc), restMs)
    }
    setDoc(editor.state.doc)
    editor.on('transaction', wait)
    return () => {
      clearTimeout(timer)
      editor.off('transaction', wait)
    }
  }, [editor, restMs])
  return doc
}
