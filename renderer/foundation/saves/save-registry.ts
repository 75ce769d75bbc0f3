import type { RichContentNode } from '@shared/content/rich-content'
import { storageFailureOf } from '@shared/storage/storage-failures'
import { entryOf, failedKeys, hasFailedFields, putEntry, rememberInEntry } from './save-entries'
import { EditorSaveHeldError } from './save-hold'
import { lastSaveOf, runInTurn } from './save-queue'
import type { UnsavedText } from './save-session'
import { SaveTimer } from './save-timer'

/** How long a failed save waits before it is tried again; the last delay repeats. */
export const EDITOR_SAVE_RETRY_DELAYS = [5_000, 15_000, 30_000, 60_000] as const

const saveTimers = new Map<string, SaveTimer>()
const retryTimers = new Map<string, ReturnType<typeof setTimeout>>()

/**
 * Records that a document has changed, and saves it after a pause in the changes. Called on every
 * keystroke: `content` is asked for the document only when somebody needs it.
 */
export function registerEditorChange(key: string, unsaved: UnsavedText): void {
  const entry = entryOf(key)
  putEntry(key, {
    revision: getEditorSaveRevision(key) + 1,
    status: entry?.status === 'error' ? 'error' : 'unsaved',
    hasError: entry?.hasError ?? false,
    failure: entry?.failure,
    unsaved,
  })
  saveAfterPause(key)
}

function saveAfterPause(key: string): void {
  const { unsaved } = entryOf(key) ?? {}
  if (!unsaved) return
  const timer = saveTimers.get(key) ?? new SaveTimer(() => retryEditorSave(key))
  saveTimers.set(key, timer)
  timer.restart(unsaved.pauseMs)
}

export const getEditorSaveRevision = (key: string) => entryOf(key)?.revision ?? 0

export const hasPendingEditorSave = (key: string) => entryOf(key)?.unsaved !== undefined

export const hasFailedEditorSaves = () => failedKeys().length > 0 || hasFailedFields()

/** The document whose text is not stored yet. */
export function getEditorSaveSnapshot(key: string): RichContentNode | undefined {
  const entry = entryOf(key)
  if (!entry?.unsaved) return undefined
  if (entry.snapshot) return entry.snapshot
  const snapshot = entry.unsaved.content()
  rememberInEntry(key, { ...entry, snapshot })
  return snapshot
}

/** Saves the unsaved text of a document now. The outcome is recorded in the registry. */
export const retryEditorSave = (key: string): Promise<void> => runEditorSave(key).catch(() => {})

/** Like `retryEditorSave`, but rejects if the text could not be saved. */
export async function runEditorSave(key: string): Promise<void> {
  cancelTimers(key)
  if (entryOf(key)?.status === 'saving') return void (await lastSaveOf(key))
  if (hasPendingEditorSave(key)) await runUnlessHeld(key, () => saveNewestText(key))
}

/**
 * Runs a save that stores the whole text, such as a restored version, and whose caller reports the outcome. It
 * includes what was typed before, which is saved on its own only if this save fails.
 */
export async function runReportedSave<Result>(
  key: string,
  save: () => Promise<Result>,
): Promise<Result> {
  const typed = entryOf(key)?.unsaved
  const request = { key, typed }
  requests.add(request)
  if (typed) putEntry(key, { ...entryOf(key)!, status: 'saving' })
  try {
    return await runUnlessHeld(key, async () => {
      const result = await save()
      requests.delete(request)
      if (typed && entryOf(key)?.unsaved === typed) clearUnsavedText(key)
      return result
    })
  } catch (error) {
    requests.delete(request)
    const entry = entryOf(key)
    if (entry?.unsaved && entry.status === 'saving') {
      putEntry(key, { ...entry, status: entry.hasError ? 'error' : 'unsaved' })
      saveAfterPause(key)
    }
    throw error
  }
}

async function runUnlessHeld<Result>(key: string, save: () => Promise<Result>): Promise<Result> {
  try {
    return await runInTurn(key, save)
  } catch (error) {
    const entry = entryOf(key)
    if (error instanceof EditorSaveHeldError && entry?.unsaved) {
      // Text that belongs to a database which is gone must never reach the new one.
      const unsaved = { ...entry.unsaved, save: () => Promise.reject(error) }
      putEntry(key, { ...entry, unsaved, status: 'error', hasError: true })
    }
    throw error
  }
}

type Request = { readonly key: string; readonly typed?: UnsavedText }

/** The unfinished saves of `runReportedSave`, each with the unsaved text that it includes. */
const requests = new Set<Request>()

/** Whether this text is newer than a whole text that waits to be stored, and that would overwrite it. */
const followsRequest = (key: string, text: UnsavedText) =>
  [...requests].some(request => request.key === key && request.typed !== text)

async function saveNewestText(key: string): Promise<void> {
  try {
    const document = getEditorSaveSnapshot(key)
    const entry = entryOf(key)!
    // stored by the save before this one, or about to be by a later one
    if (!document || entry.status === 'saving' || followsRequest(key, entry.unsaved!)) return
    putEntry(key, { ...entry, status: 'saving' })
    await entry.unsaved!.save(document)
    if (getEditorSaveRevision(key) === entry.revision) clearUnsavedText(key)
  } catch (error) {
    console.error(`Editor save failed for ${key}:`, error)
    recordFailure(key, error)
    throw error
  }
}

function recordFailure(key: string, error: unknown): void {
  const entry = entryOf(key)
  if (!entry?.unsaved) return
  const failure = storageFailureOf(error)
  if (entry.status === 'saving') {
    putEntry(key, { ...entry, status: 'error', hasError: true, failure })
    scheduleAutomaticRetry(key)
  } else if (failure) {
    // Newer text has a save to come, but a writer who keeps typing must learn that storage fails.
    putEntry(key, { ...entry, hasError: true, failure })
  }
}

/** Marks the document as saved, because its text is stored or was discarded. */
export function clearUnsavedText(key: string): void {
  cancelTimers(key)
  putEntry(key, { revision: getEditorSaveRevision(key), status: 'saved', hasError: false })
}

function scheduleAutomaticRetry(key: string): void {
  cancelTimers(key)
  const { revision, automaticRetries = 0 } = entryOf(key)!
  const lastDelay = EDITOR_SAVE_RETRY_DELAYS.length - 1
  const retry = () => {
    const entry = entryOf(key)!
    // New text starts with the short delays again.
    if (entry.revision === revision)
      rememberInEntry(key, { ...entry, automaticRetries: automaticRetries + 1 })
    retryEditorSave(key)
  }
  const delay = EDITOR_SAVE_RETRY_DELAYS[Math.min(automaticRetries, lastDelay)]
  retryTimers.set(key, setTimeout(retry, delay))
}

function cancelTimers(key: string): void {
  saveTimers.get(key)?.stop()
  clearTimeout(retryTimers.get(key))
}
