import type { RichContentNode } from '@shared/content/rich-content'
import { storageFailureOf } from '@shared/storage/storage-failures'
import {
  countRunningSave,
  type EditorDocumentHead,
  type EditorSaveEntry,
  entryOf,
  failedKeys,
  hasFailedFields,
  putEntry,
  rememberInEntry,
} from './save-entries'
import { currentHold } from './save-hold'

/** How long a failed save waits before it is tried again; the last delay repeats. */
export const EDITOR_SAVE_RETRY_DELAYS = [5_000, 15_000, 30_000, 60_000] as const

const retryTimers = new Map<string, ReturnType<typeof setTimeout>>()

/**
 * Records that a document has changed and answers the new revision, for which it is to be saved.
 * Called on every keystroke: `content` is asked for the document only when somebody needs it.
 */
export function registerEditorChange(
  key: string,
  content: () => RichContentNode,
  retry: (document: RichContentNode) => void,
  documentHead?: EditorSaveEntry['documentHead'],
): number {
  const entry = entryOf(key)
  const revision = getEditorSaveRevision(key) + 1
  putEntry(key, {
    revision,
    attempt: entry?.attempt ?? 0,
    status: entry?.status === 'error' ? 'error' : 'unsaved',
    hasError: entry?.hasError ?? false,
    failure: entry?.failure,
    content,
    retry,
    documentHead,
  })
  return revision
}

export const getEditorSaveRevision = (key: string) => entryOf(key)?.revision ?? 0

export const hasPendingEditorSave = (key: string) => entryOf(key)?.content !== undefined

export const hasFailedEditorSaves = () => failedKeys().length > 0 || hasFailedFields()

/** What the unsaved text of a document builds on, as its editor tells it. */
export const getEditorSaveBase = (key: string) => entryOf(key)?.documentHead?.()

/** The document whose text is not stored yet; with a head, only if it builds on that version. */
export function getEditorSaveSnapshot(
  key: string,
  head?: Partial<EditorDocumentHead>,
): RichContentNode | undefined {
  const entry = entryOf(key)
  if (!entry?.content) return undefined
  const base = getEditorSaveBase(key)
  const isOtherHead = base?.headId !== head?.headId || base?.branchId !== head?.branchId
  if (head?.headId !== undefined && isOtherHead) return undefined
  if (entry.snapshot) return entry.snapshot
  const snapshot = entry.content()
  rememberInEntry(key, { ...entry, snapshot })
  return snapshot
}

/** Saves a document now. How it went stands in the registry. */
export function submitEditorSave(
  key: string,
  document: RichContentNode,
  save: (document: RichContentNode) => Promise<unknown>,
  revision = getEditorSaveRevision(key),
): void {
  const isCurrent = revision === getEditorSaveRevision(key)
  const savedRevision = isCurrent ? keepForRetry(key, document, save) : revision
  runEditorSave(key, savedRevision, () => save(document)).catch(() => {})
}

function keepForRetry(
  key: string,
  document: RichContentNode,
  save: (document: RichContentNode) => Promise<unknown>,
): number {
  if (!hasPendingEditorSave(key)) {
    registerEditorChange(
      key,
      () => document,
      again => submitEditorSave(key, again, save),
    )
  }
  const entry = entryOf(key)!
  rememberInEntry(key, { ...entry, snapshot: document })
  return entry.revision
}

/** Runs a save of one revision and answers its result. Waits while the database is being replaced. */
export const runEditorSave = <Result>(
  key: string,
  revision: number,
  save: () => Promise<Result>,
): Promise<Result> =>
  runWhenNotHeld(
    key,
    () => attemptEditorSave(key, revision, save),
    () => failHeldSave(key, revision),
  )

/** The same for a save whose caller reports the outcome: the registry's state of the document stays. */
export const runReportedSave = <Result>(key: string, save: () => Promise<Result>) =>
  runWhenNotHeld(key, save)

async function runWhenNotHeld<Result>(
  key: string,
  run: () => Promise<Result>,
  onHeldForGood?: () => void,
): Promise<Result> {
  // Before anything is awaited, so that whoever waits for saves from now on waits for this one.
  countRunningSave(key, 1)
  try {
    const hold = currentHold()
    if (hold) {
      await hold.catch(error => {
        onHeldForGood?.()
        throw error
      })
    }
    return await run()
  } finally {
    countRunningSave(key, -1)
  }
}

function failHeldSave(key: string, revision: number): void {
  const entry = entryOf(key)
  if (entry?.revision !== revision || !entry.content) return
  putEntry(key, { ...entry, status: 'error', hasError: true })
  scheduleAutomaticRetry(key)
}

async function attemptEditorSave<Result>(
  key: string,
  revision: number,
  save: () => Promise<Result>,
): Promise<Result> {
  const entry = entryOf(key)
  // The document has changed again, and the save of that change is the one to follow.
  if (entry && entry.revision !== revision) {
    return save().catch(error => {
      noteStorageFailure(key, error)
      throw error
    })
  }

  const attempt = (entry?.attempt ?? 0) + 1
  putEntry(key, { hasError: false, ...entry, revision, attempt, status: 'saving' })
  const isStillOurs = (now: EditorSaveEntry | undefined) =>
    now?.revision === revision && now.attempt === attempt

  let result: Result
  try {
    result = await save()
  } catch (error) {
    console.error(`Editor save failed for ${key}:`, error)
    if (isStillOurs(entryOf(key))) {
      putEntry(key, {
        ...entryOf(key)!,
        status: 'error',
        hasError: true,
        failure: storageFailureOf(error),
      })
      scheduleAutomaticRetry(key)
    } else noteStorageFailure(key, error)
    throw error
  }
  if (isStillOurs(entryOf(key))) settleEntry(key, revision, attempt)
  return result
}

/** Also called for superseded saves: a writer who keeps typing must learn that storage fails. */
function noteStorageFailure(key: string, error: unknown): void {
  const entry = entryOf(key)
  const failure = storageFailureOf(error)
  if (failure && entry?.content) putEntry(key, { ...entry, hasError: true, failure })
}

/** Records that something else (a restore, a merge, a split) has stored the text of a revision. */
export function markEditorSaved(key: string, revision: number): void {
  const entry = entryOf(key)
  // A new revision, so that a save still running for the old one has no say any more.
  if (entry?.revision === revision) settleEntry(key, revision + 1, entry.attempt)
}

function settleEntry(key: string, revision: number, attempt: number): void {
  cancelAutomaticRetry(key)
  putEntry(key, { revision, attempt, status: 'saved', hasError: false })
}

/** Saves the unsaved text of a document again, now. */
export function retryEditorSave(key: string): void {
  cancelAutomaticRetry(key)
  const document = getEditorSaveSnapshot(key)
  if (document) entryOf(key)?.retry?.(document)
}

function scheduleAutomaticRetry(key: string): void {
  cancelAutomaticRetry(key)
  const entry = entryOf(key)
  if (!entry?.content || !entry.retry) return
  const { revision, automaticRetries = 0 } = entry
  const lastDelay = EDITOR_SAVE_RETRY_DELAYS.length - 1
  const timer = setTimeout(
    () => retryAutomatically(key, revision),
    EDITOR_SAVE_RETRY_DELAYS[Math.min(automaticRetries, lastDelay)],
  )
  retryTimers.set(key, timer)
}

function retryAutomatically(key: string, failedRevision: number): void {
  retryTimers.delete(key)
  const entry = entryOf(key)
  // A running save decides for itself: if it fails, it schedules the next retry.
  if (!entry?.hasError || entry.status === 'saving') return
  // New text starts with the short delays again.
  if (entry.revision === failedRevision) {
    rememberInEntry(key, { ...entry, automaticRetries: (entry.automaticRetries ?? 0) + 1 })
  }
  retryEditorSave(key)
}

function cancelAutomaticRetry(key: string): void {
  clearTimeout(retryTimers.get(key))
  retryTimers.delete(key)
}
