import type { EditorHandle } from '@pages/editor/host/editor-handle'
import type { SavedDocumentHead, SaveSessionSnapshot } from '@pages/editor/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'

/** How long the writer rests before what was typed is stored. */
export const AUTOSAVE_PAUSE_MS = 750

/** Who writes without resting has their words stored after this time all the same. */
export const LONGEST_UNSAVED_MS = 15_000

/** Where a text comes from that was not typed: an older version, or another branch. */
export type SaveOrigin = 'restore' | { readonly mergedHeadId: number }

export type TextToStore = {
  readonly document: RichContentNode
  readonly wordCount: number
  /** The editor's save session as it was when the text was put up for saving. */
  readonly session: SaveSessionSnapshot | undefined
  readonly origin?: SaveOrigin
}

/** A document as it is stored now, and the revision that this is. */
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
  /** A text was refused for a newer stored one. It is kept, and the editor is about to show the other. */
  readonly onConflict: () => void
  readonly onRecovered: () => void
}
