import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { debugLogger } from '@main/utils/logger'
import { deriveNoteLabel } from '@shared/content/note-label'
import { conceptsTable } from '@shared/db/schemas/concept'
import { notesTable } from '@shared/db/schemas/note'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, inArray, isNull } from 'drizzle-orm'
import { type EditedEntityType, findRowId, readUuid } from './document-uuid'
import {
  discardEditorRecovery,
  type EditorRecoveryRecord,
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
    const documents = readDocuments(projectId, copies)
    return copies.flatMap(({ id, entityType, documentKey, savedAt }) => {
      const document = documents[entityType].get(documentKey)
      return document
        ? [{ id, entityType, entityId: document.id, name: document.name, savedAt }]
        : []
    })
  } catch (error) {
    debugLogger.database('warn', 'Could not name editor recovery copies', error)
    return []
  }
}

export function getEntityEditorRecoveries(entityType: EditedEntityType, entityId: number) {
  const uuid = readUuid(entityType, entityId)
  if (!uuid) return []
  return listEditorRecoveries(getDatabasePath(), `${entityType}-${uuid}-`).map(
    ({ documentKey, databasePath, branchUuid, branchId, ...copy }) => ({
      ...copy,
      entityId,
      branchId: currentBranchId(branchId, branchUuid),
    }),
  )
}

/** None when the branch is not in this version of the workspace; the page then takes the primary one. */
function currentBranchId(id: number | undefined, uuid: string | undefined): number | undefined {
  if (!id || !uuid || readUuid('branch', id) === uuid) return id
  return findRowId('branch', uuid)
}

export const discardEntityEditorRecovery = (id: string) =>
  discardEditorRecovery(getDatabasePath(), id)

type FoundDocument = { readonly id: number; readonly name: string }
type Documents = Readonly<Record<EditedEntityType, ReadonlyMap<string | null, FoundDocument>>>

function readDocuments(projectId: number, copies: readonly EditorRecoveryRecord[]): Documents {
  const uuidsOf = (type: EditedEntityType) =>
    copies.filter(copy => copy.entityType === type).map(copy => copy.documentKey)
  const byUuid = (rows: readonly (FoundDocument & { uuid: string | null })[]) =>
    new Map(rows.map(row => [row.uuid, row]))

  const segments = getDb()
    .select({ id: segmentsTable.id, uuid: segmentsTable.uuid, name: segmentsTable.name })
    .from(segmentsTable)
    .where(
      and(
        inArray(segmentsTable.uuid, uuidsOf('segment')),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .all()
  const concepts = getDb()
    .select({ id: conceptsTable.id, uuid: conceptsTable.uuid, name: conceptsTable.name })
    .from(conceptsTable)
    .where(
      and(inArray(conceptsTable.uuid, uuidsOf('concept')), eq(conceptsTable.project_id, projectId)),
    )
    .all()
  const notes = getDb()
    .select({ id: notesTable.id, uuid: notesTable.uuid, content: notesTable.content })
    .from(notesTable)
    .where(
      and(
        inArray(notesTable.uuid, uuidsOf('note')),
        eq(notesTable.project_id, projectId),
        isNull(notesTable.deleted_at),
      ),
    )
    .all()
    .map(({ content, ...row }) => ({ ...row, name: deriveNoteLabel(content, row.id) }))
  return { segment: byUuid(segments), concept: byUuid(concepts), note: byUuid(notes) }
}
