import type { RichContentNode } from '@shared/content/rich-content'

/** The stored version that an editor's changes were made on. */
export type EditorDocumentHead = { readonly headId: number; readonly branchId: number }

/**
 * Names the revision that a text builds on. Each save moves it on. Another session begins whenever stored
 * text takes the place of what was written.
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

/** Runs a save on the revision that its text builds on by now. */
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
