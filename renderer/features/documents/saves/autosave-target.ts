import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { DocumentSaveSession, SavedDocumentHead } from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'

/** A text is saved when nothing was typed for this long. */
export const AUTOSAVE_PAUSE_MS = 750

/** Where a text comes from that was not typed: an older version, or another branch. */
export type SaveOrigin = 'restore' | 'import' | { readonly mergedHeadId: number }

export type TextToStore = {
  readonly document: RichContentNode
  readonly wordCount: number
  readonly session: DocumentSaveSession | undefined
  readonly origin?: SaveOrigin
}

/** The stored document, with its revision. */
export type StoredText = SavedDocumentHead & {
  readonly description: unknown
  readonly content_hash: string | null
}

/** What an autosave has to know of the document that its editor shows. */
export type AutosaveTarget<Saved extends StoredText> = {
  readonly saveKey: string
  readonly getHandle: () => EditorHandle | null
  /** The stored document, as far as the page knows it. */
  readonly getStored: () => unknown
  readonly store: (text: TextToStore) => Promise<Saved>
  /** Reads the stored document past every cache. */
  readonly fetchStored: () => Promise<StoredText>
  /**
   * Called when a save was refused because the stored text is newer. The refused text is kept as a
   * recovery copy; the editor then loads the stored one.
   */
  readonly onConflict: () => void
  readonly onRecovered: () => void
}
