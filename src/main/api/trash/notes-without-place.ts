import { getKanbanLabelsForProject } from '@main/api/kanban/board-order'
import { deleteNote } from '@main/api/note/change-notes'
import type { DatabaseReader, Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { entityLabelsJunctionTable, labelsTable } from '@shared/db/schemas/label'
import { mapPinsTable } from '@shared/db/schemas/media'
import { entityNotesJunctionTable, notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { isFeatureEnabled } from '@shared/preferences/feature-modules'
import { and, eq, isNull, notExists, type SQL } from 'drizzle-orm'

export function listAttachedNotes(database: DatabaseReader, { type, id }: DocumentOwner): number[] {
  const { note_id, entity_type, entity_id } = entityNotesJunctionTable
  return database
    .select({ note_id })
    .from(entityNotesJunctionTable)
    .where(and(eq(entity_type, type), eq(entity_id, id)))
    .all()
    .map(row => row.note_id)
}

/** Moves notes that no page shows any more to the trash: there they can be found. */
export function trashNotesWithoutPlace(
  transaction: Transaction,
  projectId: number,
  noteIds: readonly number[],
): void {
  const isLive = and(isOneOf(notesTable.id, noteIds), isNull(notesTable.deleted_at))
  for (const id of listNotesWithoutPlace(transaction, projectId, isLive)) deleteNote(id)
}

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
  if (!label || !listColumns(database, label.projectId).includes(labelId)) return []
  const notes = listNotesWithLabel(database, labelId)
  const isLive = and(isOneOf(notesTable.id, notes), isNull(notesTable.deleted_at))
  return listNotesWithoutPlace(database, label.projectId, isLive, labelId)
}

/** The notes that hang on nothing: on no document, on no map, and in no column of the board, or only in one. */
export function listNotesWithoutPlace(
  database: DatabaseReader,
  projectId: number,
  condition: SQL | undefined,
  exceptColumn?: number,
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
  const columns = listColumns(database, projectId).filter(id => id !== exceptColumn)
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
        notExists(attachment),
        notExists(pin),
        notExists(card),
      ),
    )
    .all()
    .map(note => note.id)
}

/** The labels whose cards the board shows; none while it is switched off. */
function listColumns(database: DatabaseReader, projectId: number): number[] {
  const project = database
    .select({ flags: projectsTable.feature_flags })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
  if (!isFeatureEnabled(project?.flags, 'kanban')) return []
  return getKanbanLabelsForProject(projectId).map(({ id }) => id)
}
