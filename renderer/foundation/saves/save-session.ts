/** The stored version that an editor's changes were made on. */
export type EditorDocumentHead = { readonly headId: number; readonly branchId: number }

/**
 * Names the revision that a text builds on. Each save of the text moves it on, for every editor that shows
 * the text: in the other pane, or after the chapter was reopened.
 */
export type DocumentSaveSession = {
  head?: EditorDocumentHead
  /** Recovery copies are filed by this id. */
  readonly id: string
  /** The text that was typed last. */
  newest?: object
  /** Those who show it. */
  readonly members: Set<SessionMember>
}

type SessionMember = { session: DocumentSaveSession }

export type DocumentSaveBase = EditorDocumentHead & { readonly editorSessionId: string }

/** Returned by a save: the new head revision. Without `headId` the editor keeps its base. */
export type SavedDocumentHead = {
  readonly branchId?: number | null
  readonly headId?: number | null
}

/** A text's base revision. Text that is not stored yet comes with the session that will save it. */
export type TextBase = SavedDocumentHead & { readonly session?: DocumentSaveSession }

export function openSaveSession({ branchId, headId }: SavedDocumentHead = {}): DocumentSaveSession {
  const head = branchId && headId ? { branchId, headId } : undefined
  return { head, id: crypto.randomUUID(), members: new Set() }
}

export function joinSaveSession(member: SessionMember, session: DocumentSaveSession): void {
  member.session.members.delete(member)
  member.session = session
  session.members.add(member)
}

/**
 * Returns the session in which a changed text is to be saved. The other members don't show that text yet, so
 * they leave, and stay at the revision that they have.
 */
export function captureSaveSession(member: SessionMember): DocumentSaveSession {
  const { session } = member
  for (const other of session.members) {
    if (other !== member) joinSaveSession(other, openSaveSession(session.head))
  }
  return session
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
