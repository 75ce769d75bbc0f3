import type { Editor } from '@tiptap/core'
import { clsx } from 'clsx'
import { useEffect, useMemo } from 'react'
import type { RichTextEditorProps } from './editor-props'

/** Keeps the text's element and whether it can be edited in step with the host's props. */
export function useEditorAttributes(editor: Editor, props: RichTextEditorProps): void {
  const { editable = true, className } = props
  const classNames = clsx(
    props.typewriterMode && 'editor-typewriter-mode',
    props.typewriterBlur && 'editor-typewriter-blur',
    props.dimMode && 'editor-dim-mode',
    props.dimMode && props.dimScope === 'sentence' && 'editor-dim-sentence',
    props.zenMode && 'editor-zen-mode',
    className,
  )
  const attributes = useMemo(() => ({ class: classNames }), [classNames])
  useEffect(() => {
    editor.setOptions({ editorProps: { attributes } })
  }, [editor, attributes])
  useEffect(() => {
    if (editor.isEditable !== editable) editor.setEditable(editable, false)
  }, [editor, editable])
}
