import type { RichContentNode } from '@shared/content/rich-content'
import type { StorageFailure } from '@shared/storage/storage-failures'

export type EditorSaveStatus = 'unsaved' | 'saving' | 'saved' | 'error'

/** The stored version that an editor's changes were made on. */
export type EditorDocumentHead = { readonly headId: number; readonly branchId: number }

/** What the page knows about the saving of one document. */
export type EditorSaveEntry = {
  /** Counts changes. An outcome means something only for the revision it was started for. */
  readonly revision: number
  readonly attempt: number
  readonly status: EditorSaveStatus
  /** Outlives new changes: only a save of the newest text clears it. */
  readonly hasError: boolean
  /** Why the last save failed, if the storage was the cause. */
  readonly failure?: StorageFailure
  /** Present exactly while the document holds text that no save has stored. */
  readonly content?: () => RichContentNode
  readonly retry?: (document: RichContentNode) => void
  /** Asked anew each time: it moves on when an earlier save of the same text ends. */
  readonly documentHead?: () => Partial<EditorDocumentHead> | undefined
  readonly snapshot?: RichContentNode
  readonly automaticRetries?: number
}

const entries = new Map<string, EditorSaveEntry>()
const runningSaves = new Map<string, number>()
const keyListeners = new Map<string, Set<() => void>>()
const listeners = new Set<() => void>()

export const entryOf = (key: string) => entries.get(key)

export function putEntry(key: string, entry: EditorSaveEntry): void {
  entries.set(key, entry)
  for (const listener of [...(keyListeners.get(key) ?? [])]) listener()
  tellListeners()
}

/** Like `putEntry`, without notifying listeners. */
export const rememberInEntry = (key: string, entry: EditorSaveEntry) => entries.set(key, entry)

export function failedKeys(): string[] {
  return [...entries].filter(([, entry]) => entry.hasError && entry.content).map(([key]) => key)
}

const failedFields = new Set<string>()

/** What became of a field's text when it was saved to close the window. */
export function reportFieldSave(key: string, isSaved: boolean): void {
  if (isSaved) failedFields.delete(key)
  else failedFields.add(key)
}

export const hasFailedFields = () => failedFields.size > 0

/** True while some text of the page is not in the database, or on its way there. */
export function hasUnstoredText(): boolean {
  return runningSaves.size > 0 || [...entries.values()].some(entry => entry.content)
}

export function countRunningSave(key: string, change: 1 | -1): void {
  const count = (runningSaves.get(key) ?? 0) + change
  if (count > 0) runningSaves.set(key, count)
  else runningSaves.delete(key)
  tellListeners()
}

/** Whether a save runs for the key, or for any document when no key is given. */
export function isSaveRunning(key?: string): boolean {
  return key === undefined ? runningSaves.size > 0 : runningSaves.has(key)
}

export function tellListeners(): void {
  for (const listener of [...listeners]) listener()
}

/** Hears of every change of any document. Answers the way to stop. */
export function onAnySaveChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function onSaveChange(key: string, listener: () => void): () => void {
  return addUnderKey(keyListeners, key, listener)
}

/** Adds to the set of a key, and answers how to take it out again. Empty sets don't stay. */
export function addUnderKey<Item>(
  sets: Map<string, Set<Item>>,
  key: string,
  item: Item,
): () => void {
  const set = sets.get(key) ?? new Set()
  sets.set(key, set.add(item))
  return () => {
    set.delete(item)
    if (set.size === 0 && sets.get(key) === set) sets.delete(key)
  }
}
