/*
 * Writes a change of one note straight into the query cache, without a request. A note can be held
 * in several places: its own record, lists, anchors and kanban boards. `patchCachedNote` goes
 * through the cached queries under each of these keys and applies the same patch. Objects without
 * the note keep their identity on the way, which is how the code tells that a query needs no
 * write.
 */
import { deriveNoteLabel } from '@shared/content/note-label'
import type { KanbanBoard, KanbanCard } from '@shared/planning/kanban-board'
import type { AppNote, NoteEditorAnchor, NoteUpdate } from '@shared/planning/note-record'
import type { QueryClient, QueryKey } from '@tanstack/react-query'
import { mapChanged } from '../map-changed'
import { cachedCurrentNames } from '../mentions/current-names'
import { noteKeys } from './note-keys'

/** Shows a change of a note in every cached record, list, anchor and board. */
export function patchCachedNote(client: QueryClient, id: number, patch: NoteUpdate): void {
  const patched = (note: AppNote) => (note.id === id ? { ...note, ...patch } : note)
  patchQueries(client, noteKeys.note(id), patched)
  patchQueries<AppNote[]>(client, noteKeys.notes(), notes => mapChanged(notes, patched))
  patchQueries<NoteEditorAnchor[]>(client, noteKeys.noteEditorAnchors(), anchors =>
    mapChanged(anchors, each =>
      each.note_id === id ? { ...each, note: patched(each.note) } : each,
    ),
  )
  patchQueries<KanbanBoard>(client, noteKeys.kanban(), board =>
    patchKanbanBoardNote(client, board, id, patch),
  )
}

function patchQueries<Data>(client: QueryClient, queryKey: QueryKey, patch: (data: Data) => Data) {
  for (const [key, data] of client.getQueriesData<Data>({ queryKey })) {
    // A query without data is skipped, and so is one whose patch returned the same object, so its
    // observers aren't notified.
    const next = data && patch(data)
    if (next !== data) client.setQueryData(key, next)
  }
}

/** Returns new objects only along the paths to the note's cards. */
function patchKanbanBoardNote(
  client: QueryClient,
  board: KanbanBoard,
  id: number,
  patch: NoteUpdate,
): KanbanBoard {
  // A card's title is derived from the text, so a patch with just `color` or `completed` keeps the
  // old title.
  const titleOf = ({ title, project_id }: KanbanCard) =>
    patch.content === undefined
      ? title
      : deriveNoteLabel(patch.content, cachedCurrentNames(client, project_id) ?? 'asWritten', id)
  const patchCard = (card: KanbanCard) => {
    const nestedNotes = mapChanged(card.nestedNotes, note =>
      note.id === id ? { ...note, ...patch } : note,
    )
    // A note can be the card itself or be nested in another card; both are checked.
    const isOwn = card.entityType === 'note' && card.entityId === id
    if (!isOwn && nestedNotes === card.nestedNotes) return card
    return { ...card, ...(isOwn && { ...patch, title: titleOf(card) }), nestedNotes }
  }
  const columns = mapChanged(board.columns, column => {
    const cards = mapChanged(column.cards, patchCard)
    // Relies on `mapChanged` returning the same array if no card changed.
    return cards === column.cards ? column : { ...column, cards }
  })
  return columns === board.columns ? board : { columns }
}
