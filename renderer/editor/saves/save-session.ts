import type { EditorDocumentHead } from '@pages/foundation/saves/save-entries'

/**
 * The save state of one editor instance. Saves run in order, and each sends its base revision, by which
 * the main process detects conflicts.
 */
export type DocumentSaveSession = {
  head?: EditorDocumentHead
  /** Replaced whenever stored content is loaded into the editor; compared by identity. */
  epoch?: LoadEpoch
  /** The tail of the queue of saves, until it settles. */
  pending?: Promise<unknown>
  id?: string
  /** Counter that numbers the snapshots. */
  snapshots?: number
  /** The session whose unsaved text this editor took over last. Our saves wait for its saves. */
  predecessor?: DocumentSaveSession
}

/** The edits between two loads of stored content. Their saves may still be running in the next epoch. */
type LoadEpoch = {
  /** The latest revision saved from this epoch. */
  head?: EditorDocumentHead
  /** Editors that took over its unsaved text, which includes the edits up to snapshot `upTo`. */
  successors?: { readonly taken: SaveSessionSnapshot; readonly upTo: number }[]
}

/** The session at the moment an edit was queued for saving. */
export type SaveSessionSnapshot = {
  readonly session: DocumentSaveSession
  readonly head: DocumentSaveSession['head']
  readonly epoch: LoadEpoch
  /** Increases with each snapshot of the session. */
  readonly number: number
}

export type DocumentSaveBase = EditorDocumentHead & { readonly editorSessionId: string }

/** Returned by a save: the new head revision. Without `headId` the editor keeps its base. */
export type SavedDocumentHead = {
  readonly branchId?: number | null
  readonly headId?: number | null
}

/** A text's base revision. For unsaved text, `typedIn` is the snapshot of the editor that will save it. */
export type TextBase = SavedDocumentHead & { readonly typedIn?: SaveSessionSnapshot }

export function captureSaveSession(
  session: DocumentSaveSession | null | undefined,
): SaveSessionSnapshot | undefined {
  if (!session) return undefined
  session.epoch ??= {}
  session.snapshots = (session.snapshots ?? 0) + 1
  return { session, head: session.head, epoch: session.epoch, number: session.snapshots }
}

/** A snapshot's current base revision. A snapshot from an earlier epoch keeps that epoch's base. */
export const currentBaseOf = ({ session, head, epoch }: SaveSessionSnapshot) =>
  session.epoch === epoch ? session.head : (epoch.head ?? head)

/**
 * Hands unsaved text from one editor to another (the other pane, or a reopened chapter). When the first
 * editor saves it, the new revision becomes this session's base instead of a conflict.
 */
export function inheritText(session: DocumentSaveSession, given: SaveSessionSnapshot): void {
  given.epoch.successors ??= []
  given.epoch.successors.push({ taken: captureSaveSession(session)!, upTo: given.number })
  session.predecessor = given.session
  // Recovery copies are filed by this id: a save of the inherited text must remove its copy.
  given.session.id ??= crypto.randomUUID()
  session.id = given.session.id
}

/** Queues a save behind the session's earlier saves, whether they succeed or fail. */
export async function chainDocumentSave<Saved extends SavedDocumentHead>(
  snapshot: SaveSessionSnapshot | undefined,
  save: (base: DocumentSaveBase) => Promise<Saved>,
): Promise<Saved> {
  if (!snapshot) throw documentNotLoaded()
  const { session } = snapshot
  const step = () => saveOnSession(snapshot, save)
  const earlier = [session.pending, session.predecessor?.pending].filter(Boolean)
  const running = earlier.length > 0 ? Promise.allSettled(earlier).then(step) : step()
  session.pending = running
  const finish = () => {
    if (session.pending === running) session.pending = undefined
  }
  running.then(finish, finish)
  return running
}

async function saveOnSession<Saved extends SavedDocumentHead>(
  snapshot: SaveSessionSnapshot,
  save: (base: DocumentSaveBase) => Promise<Saved>,
): Promise<Saved> {
  const { session } = snapshot
  const head = currentBaseOf(snapshot)
  if (!head?.branchId || !head.headId) throw documentNotLoaded()
  session.id ??= crypto.randomUUID()
  const { branchId, headId } = head
  const saved = await save({ branchId, headId, editorSessionId: session.id })
  if (saved.headId)
    moveHead(snapshot, { branchId: saved.branchId ?? branchId, headId: saved.headId })
  return saved
}

/** After a save: makes the new revision the base of this session and of its successors. */
function moveHead({ session, epoch, number }: SaveSessionSnapshot, head: EditorDocumentHead): void {
  epoch.head = head
  if (session.epoch === epoch) session.head = head
  for (const { taken, upTo } of epoch.successors ?? []) if (number <= upTo) moveHead(taken, head)
}

const documentNotLoaded = () => new Error('The document has not finished loading')
