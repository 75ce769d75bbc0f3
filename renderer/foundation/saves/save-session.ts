import type { RichContentNode } from '@shared/content/rich-content'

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
  newest?: UnsavedText
  /** Those who show it. */
  readonly members: Set<SessionMember>
}

type SessionMember = { session: DocumentSaveSession }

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

/** A text's base revision, and the text as the registry knows it while it is not stored. */
export type TextBase = SavedDocumentHead & {
  readonly unsaved?: UnsavedText
  /** What that revision says, where the text has gone on since. */
  readonly stored?: RichContentNode
}

export function openSaveSession({ branchId, headId }: SavedDocumentHead = {}): DocumentSaveSession {
  const head = branchId && headId ? { branchId, headId } : undefined
  return { head, id: crypto.randomUUID(), members: new Set() }
}

/** Text that an editor is given belongs to the session in which it was typed, until that has newer text. */
export function sessionOfText(base: TextBase = {}): DocumentSaveSession {
  const session = base.unsaved?.session
  return session && session.newest === base.unsaved ? session : openSaveSession(base)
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
  session.newest = undefined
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
