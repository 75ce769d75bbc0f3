import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { debugLogger } from '@main/utils/logger'
import { deriveNoteLabel } from '@shared/content/note-label'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, inArray, isNull } from 'drizzle-orm'
import {
  discardEditorRecovery,
  type EditedEntityType,
  type EditorRecoveryRecord,
  getEditorRecoveries,
  listEditorRecoveries,
} from './recovery-copies'

export type EditorRecoverySummary = Pick<
  EditorRecoveryRecord,
  'id' | 'entityType' | 'entityId' | 'savedAt'
> & { readonly name: string }

/**
 * The texts that earlier launches could not save, and those that await a decision. A concept's is
 * listed even when the concept lies in the trash.
 */
export function listProjectEditorRecoveries(projectId: number): EditorRecoverySummary[] {
  const copies = listEditorRecoveries(getDatabasePath()).filter(copy => !copy.currentSession)
  if (copies.length === 0) return []
  try {
    const names = readNames(projectId, copies)
    return copies.flatMap(({ id, entityType, entityId, savedAt }) => {
      const name = names[entityType].get(entityId)
      return name === undefined ? [] : [{ id, entityType, entityId, name, savedAt }]
    })
  } catch (error) {
    debugLogger.database('warn', 'Could not name editor recovery copies', error)
    return []
  }
}

export const getEntityEditorRecoveries = (entityType: EditedEntityType, entityId: number) =>
  getEditorRecoveries(getDatabasePath(), entityType, entityId)

export const discardEntityEditorRecovery = (id: string) =>
  discardEditorRecovery(getDatabasePath(), id)

type Names = Readonly<Record<EditedEntityType, ReadonlyMap<number, string>>>

function readNames(projectId: number, copies: readonly EditorRecoveryRecord[]): Names {
  const idsOf = (type: EditedEntityType) =>
    copies.filter(copy => copy.entityType === type).map(copy => copy.entityId)
  const namesOf = (rows: readonly { id: number; name: string }[]) =>
    new Map(rows.map(({ id, name }) => [id, name]))

  const segments = getDb()
    .select({ id: segmentsTable.id, name: segmentsTable.name })
    .from(segmentsTable)
    .where(
      and(
        inArray(segmentsTable.id, idsOf('segment')),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .all()
  const concepts = getDb()
    .select({ id: conceptsTable.id, name: conceptsTable.name })
    .from(conceptsTable)
    .where(
      and(inArray(conceptsTable.id, idsOf('concept')), eq(conceptsTable.project_id, projectId)),
    )
    .all()
  const notes = getDb()
    .select({ id: notesTable.id, content: notesTable.content })
    .from(notesTable)
    .where(
      and(
        inArray(notesTable.id, idsOf('note')),
        eq(notesTable.project_id, projectId),
        isNull(notesTable.deleted_at),
      ),
    )
    .all()
    .map(({ id, content }) => ({ id, name: deriveNoteLabel(content, id) }))
  return { segment: namesOf(segments), concept: namesOf(concepts), note: namesOf(notes) }
}
