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

/** The documents whose text could not be saved, in the order in which they were first changed. */
export function useFailedEditorSaveKeys(): readonly string[] {
  // One text, so that the page is drawn again only when the set changes.
  const keys = useSyncExternalStore(onAnySaveChange, () => failedKeys().join('\n'))
  return useMemo(() => (keys === '' ? [] : keys.split('\n')), [keys])
}

/** True while the database is being replaced. Editors must not take any typing then. */
export function useEditorSavesHeld(): boolean {
  return useSyncExternalStore(onAnySaveChange, () => currentHold() !== undefined)
}
