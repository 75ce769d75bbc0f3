import { onSaveChange } from '@pages/foundation/saves/save-entries'
import type { QueryClient } from '@tanstack/react-query'
import { parseMapEditorState } from '../state/parse-map-state'
import { MapDocument, type StoredMap } from './map-document'

type Entry = { readonly document: MapDocument; screens: number; readonly closeIfIdle: () => void }

/**
 * A map has one document, however many panes show it, so that no pane saves over another. The document
 * outlives its screens until its last change is stored.
 */
const entries = new Map<number, Entry>()

/** `null` for a map whose text cannot be read. Without a document nothing can write over it. */
export function openMapDocument(map: StoredMap, client: QueryClient) {
  const entry = entries.get(map.id) ?? createEntry(map, client)
  if (!entry) return null
  entry.screens += 1
  const release = () => {
    entry.screens -= 1
    void entry.document.autosave.flush().then(entry.closeIfIdle)
  }
  return { document: entry.document, release }
}

function createEntry(map: StoredMap, client: QueryClient): Entry | null {
  const state = parseMapEditorState(map.editor_state)
  if (!state) return null
  const document = new MapDocument(map, state, client)
  const { autosave } = document
  const closeIfIdle = () => {
    if (entry.screens > 0 || autosave.hasUnsavedChanges || entries.get(map.id) !== entry) return
    entries.delete(map.id)
    window.removeEventListener('blur', autosave.flush)
    stopListening()
  }
  const stopListening = onSaveChange(autosave.key, closeIfIdle)
  window.addEventListener('blur', autosave.flush)
  const entry: Entry = { document, screens: 0, closeIfIdle }
  entries.set(map.id, entry)
  return entry
}

export const dropUnsavedChanges = (mapId: number) => entries.get(mapId)?.document.autosave.discard()
