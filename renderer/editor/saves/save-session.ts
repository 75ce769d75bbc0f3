import type { EditorDocumentHead } from '@pages/foundation/saves/save-entries'

/**
 * What the saves of one open editor share, for as long as that editor lives. Saves run one after
 * another, and each names the stored revision that its text builds on.
 */
export type DocumentSaveSession = {
  head?: EditorDocumentHead
  /** A new object each time stored text takes the place of the editor's. */
  reload?: object
  /** The last save in line, while it waits or runs. */
  pending?: Promise<unknown>
  id?: string
}

/** The session as it was when an edit was put up for saving. */
export type SaveSessionSnapshot = Readonly<Pick<DocumentSaveSession, 'head' | 'reload'>> & {
  readonly session: DocumentSaveSession
}

export type DocumentSaveBase = EditorDocumentHead & { readonly editorSessionId: string }

/** What a save answers: the revision that now holds the text. Without one the editor's stays. */
export type SavedDocumentHead = {
  readonly branchId?: number | null
  readonly headId?: number | null
}

export function captureSaveSession(
  session: DocumentSaveSession | null | undefined,
): SaveSessionSnapshot | undefined {
  return session ? { session, head: session.head, reload: session.reload } : undefined
}

/** Saves after all earlier saves of the same editor, whether they went well or not. */
export async function chainDocumentSave<Saved extends SavedDocumentHead>(
  snapshot: SaveSessionSnapshot | undefined,
  save: (base: DocumentSaveBase) => Promise<Saved>,
): Promise<Saved> {
  if (!snapshot) throw documentNotLoaded()
  const { session } = snapshot
  const step = () => saveOnSession(snapshot, save)
  const running = session.pending ? session.pending.then(step, step) : step()
  session.pending = running
  const finish = () => {
    if (session.pending === running) session.pending = undefined
  }
  running.then(finish, finish)
  return running
}

async function saveOnSession<Saved extends SavedDocumentHead>(
  { session, head: capturedHead, reload }: SaveSessionSnapshot,
  save: (base: DocumentSaveBase) => Promise<Saved>,
): Promise<Saved> {
  // Text from before a reload must not pass for one that builds on what was loaded.
  const isSameText = () => session.reload === reload
  const head = isSameText() ? session.head : capturedHead
  if (!head?.branchId || !head.headId) throw documentNotLoaded()
  session.id ??= crypto.randomUUID()
  const { branchId, headId } = head
  const saved = await save({ branchId, headId, editorSessionId: session.id })
  if (isSameText() && saved.headId) {
    session.head = { branchId: saved.branchId ?? branchId, headId: saved.headId }
  }
  return saved
}

const documentNotLoaded = () => new Error('The document has not finished loading')
