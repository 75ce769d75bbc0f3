import type { EditorDocumentHead } from '@pages/foundation/saves/save-entries'

/**
 * What the saves of one open editor share, for as long as that editor lives. Saves run one after
 * another, and each names the stored revision that its text builds on.
 */
export type DocumentSaveSession = {
  head?: EditorDocumentHead
  /** A new object each time stored text takes the place of the editor's. */
  reload?: Stretch
  /** The last save in line, while it waits or runs. */
  pending?: Promise<unknown>
  id?: string
  /** How many snapshots were taken. */
  snapshots?: number
  /** The session whose unsaved text this editor took over last. Its saves go first. */
  giver?: DocumentSaveSession
}

/** The writing between two reloads. Its last saves may still be under way when the next has begun. */
type Stretch = {
  /** The revision that holds the last of its text that was stored. */
  head?: EditorDocumentHead
  /** The editors that took its text over, and the number of the last snapshot which that text holds. */
  heirs?: { readonly taken: SaveSessionSnapshot; readonly upTo: number }[]
}

/** The session as it was when an edit was put up for saving. */
export type SaveSessionSnapshot = {
  readonly session: DocumentSaveSession
  readonly head: DocumentSaveSession['head']
  readonly reload: Stretch
  /** A later snapshot has a higher one. */
  readonly number: number
}

export type DocumentSaveBase = EditorDocumentHead & { readonly editorSessionId: string }

/** What a save answers: the revision that now holds the text. Without one the editor's stays. */
export type SavedDocumentHead = {
  readonly branchId?: number | null
  readonly headId?: number | null
}

/** The revision that a text builds on, with the editor it was typed in while it is not stored yet. */
export type TextBase = SavedDocumentHead & { readonly typedIn?: SaveSessionSnapshot }

export function captureSaveSession(
  session: DocumentSaveSession | null | undefined,
): SaveSessionSnapshot | undefined {
  if (!session) return undefined
  session.reload ??= {}
  session.snapshots = (session.snapshots ?? 0) + 1
  return { session, head: session.head, reload: session.reload, number: session.snapshots }
}

/** What the text of a snapshot builds on by now. One from before a reload does not build on what was loaded. */
export const currentBaseOf = ({ session, head, reload }: SaveSessionSnapshot) =>
  session.reload === reload ? session.head : (reload.head ?? head)

/**
 * Lets an editor go on with a text that another one has yet to store, in the other pane or before the
 * chapter was left. What is stored of that text is then no change from elsewhere, but what this one builds on.
 */
export function inheritText(session: DocumentSaveSession, given: SaveSessionSnapshot): void {
  given.reload.heirs ??= []
  given.reload.heirs.push({ taken: captureSaveSession(session)!, upTo: given.number })
  session.giver = given.session
}

/** Saves after all earlier saves of the same editor, whether they went well or not. */
export async function chainDocumentSave<Saved extends SavedDocumentHead>(
  snapshot: SaveSessionSnapshot | undefined,
  save: (base: DocumentSaveBase) => Promise<Saved>,
): Promise<Saved> {
  if (!snapshot) throw documentNotLoaded()
  const { session } = snapshot
  const step = () => saveOnSession(snapshot, save)
  const earlier = [session.pending, session.giver?.pending].filter(Boolean)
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

/** The text of a snapshot is stored: every editor whose text has grown from it builds on that now. */
function moveHead(
  { session, reload, number }: SaveSessionSnapshot,
  head: EditorDocumentHead,
): void {
  reload.head = head
  if (session.reload === reload) session.head = head
  for (const { taken, upTo } of reload.heirs ?? []) if (number <= upTo) moveHead(taken, head)
}

const documentNotLoaded = () => new Error('The document has not finished loading')
