import type { RichContentNode } from '@shared/content/rich-content'
import type { StorageFailure } from '@shared/storage/storage-failures'
import type { UnsavedText } from './save-session'

export type EditorSaveStatus = 'unsaved' | 'saving' | 'saved' | 'error'

/** What the page knows about the saving of one document, however many editors show it. */
export type EditorSaveEntry = {
  /** Counts changes. An outcome means something only for the revision it was started for. */
  readonly revision: number
  readonly status: EditorSaveStatus
  /** Stays set when the text changes: only a successful save of the newest text clears it. */
  readonly hasError: boolean
  /** Why the last save failed, if the storage was the cause. */
  readonly failure?: StorageFailure
  readonly unsaved?: UnsavedText
  /** The document of `unsaved`, once somebody has asked for it. */
  readonly snapshot?: RichContentNode
  readonly automaticRetries?: number
}

const entries = new Map<string, EditorSaveEntry>()
const keyListeners = new Map<string, Set<() => void>>()
const listeners = new Set<() => void>()

export const entryOf = (key: string) => entries.get(key)

export function putEntry(key: string, entry: EditorSaveEntry): void {
  entries.set(key, entry)
  for (const listener of [...(keyListeners.get(key) ?? [])]) listener()
  notifyListeners()
}

/** Like `putEntry`, without notifying listeners. */
export const rememberInEntry = (key: string, entry: EditorSaveEntry) => entries.set(key, entry)

export const unsavedKeys = (): string[] =>
  [...entries].filter(([, entry]) => entry.unsaved).map(([key]) => key)

export const failedKeys = (): string[] => unsavedKeys().filter(key => entryOf(key)?.hasError)

const failedFields = new Set<string>()

/** Records whether a field's text could be saved before the window closes. */
export function reportFieldSave(key: string, isSaved: boolean): void {
  if (isSaved) failedFields.delete(key)
  else failedFields.add(key)
}

export const hasFailedFields = () => failedFields.size > 0

export function notifyListeners(): void {
  for (const listener of [...listeners]) listener()
}

/** Calls back after every change of any document. Returns a function that stops this. */
export function onAnySaveChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function onSaveChange(key: string, listener: () => void): () => void {
  return addUnderKey(keyListeners, key, listener)
}

/** Adds to the set of a key, and returns a function that removes it again. Empty sets don't stay. */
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
