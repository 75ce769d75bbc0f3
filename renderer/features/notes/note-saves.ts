import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { patchCachedNote } from '@pages/foundation/data/notes/note-cache'
import { noteKeys } from '@pages/foundation/data/notes/note-keys'
import { onSaveChange } from '@pages/foundation/saves/save-entries'
import { noteSaveKey } from '@pages/foundation/saves/save-keys'
import { getEditorSaveSnapshot, registerEditorChange } from '@pages/foundation/saves/save-registry'
import type { RichContentNode } from '@shared/content/rich-content'
import type { AppNote } from '@shared/planning/note-record'
import { notifyManager, type QueryClient } from '@tanstack/react-query'
import { useCallback, useSyncExternalStore } from 'react'

// Typed text is kept in the save registry until it is stored, and the query cache only has stored text. So no refetch
// or rollback can undo typing, and saves continue after a card was unmounted.

const SAVE_PAUSE_MS = 600

/** Records typed text, which is saved after a pause. */
export function editNoteContent(client: QueryClient, id: number, content: () => RichContentNode) {
  const save = (document: RichContentNode) => storeNote(client, id, document)
  registerEditorChange(noteSaveKey(id), { content, save, pauseMs: SAVE_PAUSE_MS })
}

async function storeNote(client: QueryClient, id: number, content: RichContentNode) {
  try {
    await showSavedText(client, await window.api.updateNote(id, { content }))
  } finally {
    void refreshAfter(client, 'noteSaveSettled', { id })
  }
}

function showSavedText(client: QueryClient, note: AppNote): Promise<void> {
  const { id, content, project_id: projectId } = note
  patchCachedNote(client, id, { content })
  client.setQueryData<AppNote>(noteKeys.note(id), known => known ?? note)
  void refreshAfter(client, 'noteTextSaved', { projectId })
  // Cards must have the stored text before the registry drops its copy, or they would show the old text.
  return new Promise(resolve => notifyManager.schedule(resolve))
}

/** The text of a note as the writer last left it: unsaved text wins over stored text. */
export function useNoteContent({ id, content }: Pick<AppNote, 'id' | 'content'>): unknown {
  const key = noteSaveKey(id)
  const subscribe = useCallback((onChange: () => void) => onSaveChange(key, onChange), [key])
  return useSyncExternalStore(subscribe, () => getEditorSaveSnapshot(key)) ?? content
}
