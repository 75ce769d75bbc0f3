import { addUnderKey, onAnySaveChange, unsavedKeys } from './save-entries'
import { holdEditorSaves } from './save-hold'
import { isSaveRunning } from './save-queue'
import { hasFailedEditorSaves, hasPendingEditorSave, retryEditorSave } from './save-registry'
import { allowPageToUnload } from './unload-guard'
import { isWorkUnfinished } from './work-under-way'

export type EditorSaveWaitResult = 'saved' | 'failed' | 'timed-out'

/** Shorter than the main process waits for the page's answer before a window closes. */
export const EDITOR_SAVE_WAIT_TIMEOUT_MS = 4_000

type Flush = () => unknown

const flushCallbacks = new Map<string, Set<Flush>>()

/** Registers work to finish before waiting for saves: a field that is being edited, or an unfinished brush stroke. */
export function registerEditorSaveFlush(key: string, flush: Flush): () => void {
  return addUnderKey(flushCallbacks, key, flush)
}

/** Saves all text of the page now, and waits until all saves have ended. */
export async function waitForEditorSaves(
  timeoutMs = EDITOR_SAVE_WAIT_TIMEOUT_MS,
): Promise<EditorSaveWaitResult> {
  const flushes = [...flushCallbacks.values()].flatMap(callbacks => [...callbacks])
  if (!(await saveAtOnce(flushes, timeoutMs))) return 'timed-out'
  return hasFailedEditorSaves() ? 'failed' : 'saved'
}

/** The same for one document, whose text must all be stored to count as saved. */
export async function waitForEditorSave(
  key: string,
  timeoutMs = EDITOR_SAVE_WAIT_TIMEOUT_MS,
): Promise<EditorSaveWaitResult> {
  const flushes = [...(flushCallbacks.get(key) ?? [])]
  if (!(await saveAtOnce(flushes, timeoutMs, key))) return 'timed-out'
  return hasPendingEditorSave(key) ? 'failed' : 'saved'
}

/** True once all is flushed and no save runs, false if that takes too long. */
async function saveAtOnce(flushes: Flush[], timeoutMs: number, key?: string): Promise<boolean> {
  const flushed = Promise.allSettled(flushes.map(async flush => flush()))
  for (const unsaved of key ? [key] : unsavedKeys()) void retryEditorSave(unsaved)
  const over = new AbortController()
  const tooLate = new Promise<false>(resolve => {
    const timer = setTimeout(() => resolve(false), timeoutMs)
    over.signal.addEventListener('abort', () => clearTimeout(timer))
  })
  const settled = flushed.then(() => whenNoSaveRuns(over.signal, key)).then(() => true)
  const isSettled = await Promise.race([settled, tooLate])
  over.abort()
  return isSettled
}

function whenNoSaveRuns(over: AbortSignal, key?: string): Promise<void> {
  return new Promise(resolve => {
    if (over.aborted || !isSaveRunning(key)) return resolve()
    const finish = () => {
      stopListening()
      resolve()
    }
    const stopListening = onAnySaveChange(() => {
      if (!isSaveRunning(key)) finish()
    })
    over.addEventListener('abort', finish, { once: true })
  })
}

/** Runs the action once every save of the page has succeeded, or not at all. */
export async function whenEditorSavesFlushed<Result>(
  action: () => Result | Promise<Result>,
): Promise<Result | 'editor-saves-pending'> {
  if ((await waitForEditorSaves()) !== 'saved') return 'editor-saves-pending'
  return action()
}

let noteOpenPages = async (): Promise<() => unknown> => () => {}

/**
 * Registers what to note before the database may be replaced. The function that it returns runs once that has
 * happened.
 */
export function beforeDatabaseReplacement(note: typeof noteOpenPages): void {
  noteOpenPages = note
}

/**
 * Runs an action that may replace the database, and holds all saves meanwhile. If the database was replaced,
 * `followUp` has to reload or close the page, and the held saves fail, since their text belongs to the old
 * database. Otherwise they go on.
 */
export async function withEditorSavesHeld<Result>(
  action: () => Promise<Result>,
  hasReplacedDatabase: (result: Result) => boolean,
  followUp: () => unknown,
): Promise<Result | 'editor-saves-pending'> {
  const settleOpenPages = await noteOpenPages().catch(() => () => {})
  const release = holdEditorSaves()
  let isReplaced = false
  try {
    // Typed between the flush and the hold; after the replacement it would be stored nowhere.
    if (isSaveRunning() || unsavedKeys().length > 0 || isWorkUnfinished())
      return 'editor-saves-pending'
    const result = await action()
    isReplaced = hasReplacedDatabase(result)
    if (isReplaced) {
      // The held saves are about to fail, and failed saves keep a page from unloading.
      allowPageToUnload()
      await Promise.allSettled([settleOpenPages()])
      await followUp()
    }
    return result
  } finally {
    release(!isReplaced)
  }
}
