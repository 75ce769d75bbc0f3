import type { StorageFailure } from '@shared/storage/storage-failures'
import { useCallback, useMemo, useSyncExternalStore } from 'react'
import {
  type EditorSaveStatus,
  entryOf,
  failedKeys,
  onAnySaveChange,
  onSaveChange,
} from './save-entries'
import { currentHold } from './save-hold'

export function useEditorSaveStatus(key: string): EditorSaveStatus {
  return useSyncExternalStore(useListenTo(key), () => entryOf(key)?.status ?? 'saved')
}

export function useEditorSaveHasError(key: string): boolean {
  return useSyncExternalStore(useListenTo(key), () => entryOf(key)?.hasError ?? false)
}

function useListenTo(key: string) {
  return useCallback((listener: () => void) => onSaveChange(key, listener), [key])
}

export type FailedEditorSave = { readonly key: string; readonly failure?: StorageFailure }

/** The documents whose text could not be saved, in the order in which they were first changed. */
export function useFailedEditorSaves(): readonly FailedEditorSave[] {
  // As one string, so that the page re-renders only when the list changes.
  const failed = useSyncExternalStore(onAnySaveChange, () =>
    JSON.stringify(failedKeys().map(key => ({ key, failure: entryOf(key)?.failure }))),
  )
  return useMemo(() => JSON.parse(failed), [failed])
}

/** True while the database is being replaced. Editors must not take any typing then. */
export function useEditorSavesHeld(): boolean {
  return useSyncExternalStore(onAnySaveChange, () => currentHold() !== undefined)
}
