import { undoReported } from '@pages/foundation/kit/popups/undo-by-key'
import type { DocumentSaveSession } from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { type Ref, useImperativeHandle } from 'react'
import { openTextOf } from '../saves/open-text'

/** The imperative API that a screen gets through the editor's `ref`. */
export type EditorHandle = {
  getEditor(): Editor | null
  getContent(): RichContentNode | undefined
  undo(): void
  redo(): void
  canUndo(): boolean
  canRedo(): boolean
  openSearch(): void
  setSearchTerm(term: string): void
  /** Call after saving the editor's content directly, so that it is not loaded back in. */
  acknowledgeExternalContentHash(hash?: string | null): void
  getDocumentSaveSession(): DocumentSaveSession
}

/**
 * Moves the focus from the button into the text, so that the next key, such as the one for redo, acts
 * on the text.
 */
export const undoFromOutside = (editor: Editor) => ({
  undo: () => {
    editor.view.focus()
    if (!undoReported()) editor.commands.undo()
  },
  redo: () => {
    editor.view.focus()
    editor.commands.redo()
  },
})

export function useEditorHandle(
  ref: Ref<EditorHandle> | undefined,
  editor: Editor,
  openSearch: () => void,
): void {
  useImperativeHandle(
    ref,
    () => ({
      getEditor: () => editor,
      getContent: () => editor.state.doc.toJSON(),
      ...undoFromOutside(editor),
      canUndo: () => editor.can().undo(),
      canRedo: () => editor.can().redo(),
      openSearch,
      setSearchTerm: term => editor.commands.setSearchTerm(term),
      acknowledgeExternalContentHash: hash => {
        Object.assign(openTextOf(editor), { pending: null, syncedHash: hash ?? null })
      },
      getDocumentSaveSession: () => openTextOf(editor).session,
    }),
    [editor, openSearch],
  )
}
