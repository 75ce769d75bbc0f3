/*
 * Mounts the rich text editor for one note and hands its changes to `editNoteContent`. The editor
 * instance arrives after the first render through `onEditorReady`, so the focusing is an effect
 * that waits for both the instance and `autoFocus`.
 */
import { focusAndType } from '@pages/editor/host/keys'
import { RichTextEditor } from '@pages/editor/host/rich-text-editor'
import { useEditorSavesHeld } from '@pages/foundation/saves/use-editor-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import { takeTyping } from '@pages/workspace/typing/typed-ahead'
import type { RichContentNode } from '@shared/content/rich-content'
import { useQueryClient } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { useEffect, useEffectEvent, useState } from 'react'
import { editNoteContent } from './note-saves'
import './notes.css'

export type AutoFocus = {
  /** Puts the caret at the end of the text, once. */
  readonly autoFocus?: boolean
  readonly onAutoFocused?: () => void
}

type NoteEditorProps = AutoFocus & { readonly noteId: number; readonly content: RichContentNode }

/** The compact editor of one note; what is typed is saved. Key it by the note. */
export function NoteEditor({ noteId, content, autoFocus, onAutoFocused }: NoteEditorProps) {
  const { t } = useTranslation()
  const client = useQueryClient()
  const isHeld = useEditorSavesHeld()
  const [editor, setEditor] = useState<Editor | null>(null)
  // An effect event, so that a new callback from the parent doesn't run the effect again and move
  // the caret while someone types.
  const reportFocus = useEffectEvent(() => onAutoFocused?.())
  useEffect(() => {
    if (!editor || !autoFocus) return
    // The caret is set first, so that text typed ahead goes in after the existing text.
    editor.commands.setTextSelection(editor.state.doc.content.size)
    takeTyping(typed => focusAndType(editor, typed))
    // Reported last, because the parent may then clear `autoFocus`. That runs the effect again,
    // which ends at its first check.
    reportFocus()
  }, [editor, autoFocus])
  return (
    <RichTextEditor
      variant="compact"
      className="note-text"
      content={content}
      editable={!isHeld}
      placeholder={t('editor.placeholders.note')}
      onEditorReady={setEditor}
      onChange={getDocument => editNoteContent(client, noteId, getDocument)}
    />
  )
}
