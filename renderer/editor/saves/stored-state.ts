import type { DocumentSaveSession, TextBase } from '@pages/foundation/saves/save-session'
import type { RichContentNode } from '@shared/content/rich-content'

/** Stored content with its hash and revision. */
export type StoredDocument = {
  readonly content: RichContentNode
  readonly hash?: string | null
  readonly head?: TextBase | null
}

/** Tracks which stored version an editor shows. */
export type StoredContentState = {
  /** Another one begins whenever stored content takes the place of the editor's. */
  session: DocumentSaveSession
  syncedHash: string | null
  /** What was last heard of a revision that the text builds on. */
  known?: { readonly headId: number; readonly content: RichContentNode }
  /** Newer content, held back until the editor loses focus. */
  pending: StoredDocument | null
  /** True while stored content is being loaded; `onUpdate` ignores those transactions. */
  isSetting: boolean
}
