import type { RichContentNode } from '@shared/content/rich-content'
import type { Editor } from '@tiptap/core'
import type { DocumentSaveSession, SavedDocumentHead } from '../saves/save-session'

/** What a screen may do with an editor that it shows. */
export type EditorHandle = {
  getEditor(): Editor | null
  getContent(): RichContentNode | undefined
  undo(): void
  redo(): void
  canUndo(): boolean
  canRedo(): boolean
  openSearch(): void
  setSearchTerm(term: string): void
  /** A save of the screen's own has stored what the editor shows. */
  acknowledgeExternalContentHash(hash?: string | null): void
  getDocumentSaveSession(): DocumentSaveSession
  getSyncedContentHash(): string | null
  /** Shows a stored document at once, and builds the next save on it. */
  replaceWithStoredContent(
    content: RichContentNode,
    hash?: string | null,
    head?: SavedDocumentHead | null,
  ): void
}
