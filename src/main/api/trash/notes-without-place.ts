import { getKanbanLabelsForProject } from '@main/api/kanban/board-order'
import { deleteNote } from '@main/api/note/change-notes'
import type { DatabaseReader, Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { hasHistory, readOwner } from '@main/db/owner-row'
import { entityLabelsJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { mapPinsTable } from '@shared/db/schemas/media'
import { entityNotesJunctionTable, notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import { and, eq, isNotNull, isNull, notExists, type SQL } from 'drizzle-orm'

export function listAttachedNotes(database: DatabaseReader, { type, id }: DocumentOwner): number[] {
  const { note_id, entity_type, entity_id } = entityNotesJunctionTable
  return database
    .select({ note_id })
    .from(entityNotesJunctionTable)
    .where(and(eq(entity_type, type), eq(entity_id, id)))
    .all()
    .map(row => row.note_id)
}

/** Moves notes that no page shows any more to the trash: there they can be found. Returns how many. */
export function trashNotesWithoutPlace(
  transaction: Transaction,
  projectId: number,
  noteIds: readonly number[],
): number {
  const ids = listLiveNotesWithoutPlace(transaction, projectId, noteIds)
  for (const id of ids) deleteNote(id)
  return ids.length
}

/** Of these notes. */
export const listLiveNotesWithoutPlace = (
  database: DatabaseReader,
  projectId: number,
  noteIds: readonly number[],
) =>
  listNotesWithoutPlace(
    database,
    projectId,
    and(isOneOf(notesTable.id, noteIds), isNull(notesTable.deleted_at)),
  )

/** The notes that carry a label, in the trash or not. */
export function listNotesWithLabel(database: DatabaseReader, labelId: number): number[] {
  const { entity_type, entity_id, label_id } = entityLabelsJunctionTable
  return database
    .select({ entity_id })
    .from(entityLabelsJunctionTable)
    .where(and(eq(entity_type, 'note'), eq(label_id, labelId)))
    .all()
    .map(row => row.entity_id)
}

/** The notes that no page would show without this column of the board; none if the label is no column. */
export function listNotesOnlyInColumn(database: DatabaseReader, labelId: number): number[] {
  const label = database
    .select({ projectId: labelsTable.project_id })
    .from(labelsTable)
    .where(eq(labelsTable.id, labelId))
    .get()
  // also while the board is off: it would come back without them
  if (!label || !getKanbanLabelsForProject(label.projectId).some(({ id }) => id === labelId)) {
    return []
  }
  const notes = listNotesWithLabel(database, labelId)
  const isLive = and(isOneOf(notesTable.id, notes), isNull(notesTable.deleted_at))
  return listNotesWithoutPlace(database, label.projectId, isLive, { column: labelId })
}

/** The notes that hang on nothing, or only on what is excepted: on no document, on no map, in no column of the board. */
export function listNotesWithoutPlace(
  database: DatabaseReader,
  projectId: number,
  condition: SQL | undefined,
  except: { readonly column?: number; readonly documents?: true } = {},
): number[] {
  const { id, project_id } = notesTable
  const attachment = database
    .select()
    .from(entityNotesJunctionTable)
    .where(eq(entityNotesJunctionTable.note_id, id))
  const pin = database
    .select()
    .from(mapPinsTable)
    .where(and(eq(mapPinsTable.pin_type, 'note'), eq(mapPinsTable.ref_id, id)))
  const { entity_type, entity_id, label_id } = entityLabelsJunctionTable
  const columns = listColumns(database, projectId).filter(id => id !== except.column)
  const isInColumn = isOneOf(label_id, columns)
  const card = database
    .select()
    .from(entityLabelsJunctionTable)
    .where(and(eq(entity_type, 'note'), eq(entity_id, id), isInColumn))
  return database
    .select({ id })
    .from(notesTable)
    .where(
      and(
        eq(project_id, projectId),
        condition,
        except.documents ? undefined : notExists(attachment),
        notExists(pin),
        notExists(card),
      ),
    )
    .all()
    .map(note => note.id)
}

/** Why no page would show a note: what it hangs on is in the trash itself, or gone for good. */
export type MissingPlace = 'inTrash' | 'gone'

/**
 * Null when a page will show a note of the trash, or the note is not there. The board offers those that hang
 * on nothing as existing notes.
 */
export function findMissingPlace(database: DatabaseReader, noteId: number): MissingPlace | null {
  const isIt = and(eq(notesTable.id, noteId), isNotNull(notesTable.deleted_at))
  const note = database.select().from(notesTable).where(isIt).get()
  if (!note) return null
  const hasNone = listNotesWithoutPlace(database, note.project_id, isIt, { documents: true })
  if (hasNone.length === 0) return null
  const { entity_type, entity_id, note_id } = entityNotesJunctionTable
  const documents = database
    .select({ type: entity_type, id: entity_id })
    .from(entityNotesJunctionTable)
    .where(eq(note_id, noteId))
    .all()
  if (documents.length === 0) return isBoardOn(database, note.project_id) ? null : 'gone'
  return documents.every(({ type, id }) => isInTrash(database, type, id)) ? 'inTrash' : null
}

const isInTrash = (database: DatabaseReader, type: string, id: number) =>
  hasHistory(type) && readOwner(database, { type, id })?.deleted_at !== null

/** The labels whose cards the board shows; none while it is switched off. */
const listColumns = (database: DatabaseReader, projectId: number): number[] =>
  isBoardOn(database, projectId) ? getKanbanLabelsForProject(projectId).map(({ id }) => id) : []

function isBoardOn(database: DatabaseReader, projectId: number): boolean {
  const project = database
    .select({ flags: projectsTable.feature_flags })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
  return isFeatureEnabled(project?.flags, 'kanban')
}
