import type { Editor, EditorEvents } from '@tiptap/core'
import { useEffect, useState } from 'react'

/** State that is about one version of the text, and goes back to null when the text changes. */
export function useUntilEdit<Value>(editor: Editor) {
  const [value, setValue] = useState<Value | null>(null)
  const isSet = value !== null
  useEffect(() => {
    if (!isSet) return
    const forget = ({ transaction }: EditorEvents['transaction']) => {
      if (transaction.docChanged) setValue(null)
    }
    editor.on('transaction', forget)
    return () => void editor.off('transaction', forget)
  }, [editor, isSet])
  return [value, setValue] as const
}
