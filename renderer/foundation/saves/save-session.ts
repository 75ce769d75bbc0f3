import type { RichContentNode } from '@shared/content/rich-content'

/** The stored version that an editor's changes were made on. */
export type EditorDocumentHead = { readonly headId: number; readonly branchId: number }

/**
 * Holds the revision that an editor's text is based on; each save advances it. A new session begins when stored
 * content replaces the text.
 */
export type DocumentSaveSession = {
  head?: EditorDocumentHead
  /** Recovery copies are filed by this id. */
  readonly id: string
}

/** Text that no save has stored yet. */
export type UnsavedText = {
  readonly content: () => RichContentNode
  readonly save: (document: RichContentNode) => Promise<unknown>
  /** It is saved when nothing has changed for this long. */
  readonly pauseMs: number
  readonly session?: DocumentSaveSession
}

export type DocumentSaveBase = EditorDocumentHead & { readonly editorSessionId: string }

/** Returned by a save: the new head revision. Without `headId` the editor keeps its base. */
export type SavedDocumentHead = {
  readonly branchId?: number | null
  readonly headId?: number | null
}

export function openSaveSession({ branchId, headId }: SavedDocumentHead = {}): DocumentSaveSession {
  const head = branchId && headId ? { branchId, headId } : undefined
  return { head, id: crypto.randomUUID() }
}

/** Runs a save with the revision that its text is based on, and moves the session on to the stored one. */
export async function saveInSession<Saved extends SavedDocumentHead>(
  session: DocumentSaveSession | undefined,
  save: (base: DocumentSaveBase) => Promise<Saved>,
): Promise<Saved> {
  if (!session?.head) throw new Error('The document has not finished loading')
  const saved = await save({ ...session.head, editorSessionId: session.id })
  if (saved.headId) {
    session.head = { branchId: saved.branchId ?? session.head.branchId, headId: saved.headId }
  }
  return saved
}
