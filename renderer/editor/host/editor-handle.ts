import {
  captureSaveSession,
  type DocumentSaveSession,
  type TextBase,
} from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import { type Ref, useImperativeHandle } from 'react'
import { writeStoredContent } from '../saves/stored-content'
import type { StoredContentState } from '../saves/stored-state'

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
  /** Call when a text is about to be saved: other editors no longer show the newest. */
  captureSaveSession(): DocumentSaveSession
  /** Loads stored content even while focused, and makes it the base of the next save. */
  replaceWithStoredContent(
    content: RichContentNode,
    hash?: string | null,
    head?: TextBase | null,
  ): void
}

/**
 * Moves the focus from the button into the text, so that the next key, such as the one for redo, acts
 * on the text.
 */
export const undoFromOutside = (editor: Editor) => ({
  undo: () => {
    editor.view.focus()
    editor.commands.undo()
  },
  redo: () => {
    editor.view.focus()
    editor.commands.redo()
  },
})

export function useEditorHandle(
  ref: Ref<EditorHandle> | undefined,
  editor: Editor,
  stored: StoredContentState,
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
        stored.pending = null
        stored.syncedHash = hash ?? null
      },
      getDocumentSaveSession: () => stored.session,
      captureSaveSession: () => captureSaveSession(stored),
      replaceWithStoredContent: (content, hash, head) => {
        stored.pending = null
        writeStoredContent(editor, stored, { content, hash, head })
      },
    }),
    [editor, stored, openSearch],
  )
}
