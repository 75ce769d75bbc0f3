/*
 * Turns the recovery copies of the open workspace into what the page can show. For a project it
 * lists the copies that no running editor holds, each with the name of its document; for one
 * document it returns the copies whole. Documents and branches are matched by uuid, and row ids
 * are looked up afresh.
 */
import { getDb } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { storedTexts } from '@main/db/stored-texts'
import { debugLogger } from '@main/utils/logger'
import type { LinkSource } from '@shared/documents/link-source'
import { and, eq, isNull, sql } from 'drizzle-orm'
import { currentNoteLabel } from '../entity-links/current-note-labels'
import { findRowId, readUuid } from './document-uuid'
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
    // A copy whose key finds no row in this project is left out, but its file stays.
    return copies.flatMap(({ id, entityType, documentKey, savedAt }) => {
      const document = findDocument(projectId, entityType, documentKey)
      return document
        ? [{ id, entityType, entityId: document.id, name: document.name, savedAt }]
        : []
    })
  } catch (error) {
    debugLogger.database('warn', 'Could not name editor recovery copies', error)
    // One failed lookup empties the whole list, so the page still opens; the copies remain on
    // disk.
    return []
  }
}

export function getEntityEditorRecoveries(entityType: LinkSource['type'], entityId: number) {
  const uuid = readUuid(entityType, entityId)
  if (!uuid) return []
  // The copies of the running session are included here, and the page can tell them by their flag.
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
  // Without a uuid there is nothing to compare, so the stored id is kept as it is.
  if (!id || !uuid || readUuid('branch', id) === uuid) return id
  return findRowId('branch', uuid)
}

export const discardEntityEditorRecovery = (id: string) =>
  discardEditorRecovery(getDatabasePath(), id)

function findDocument(projectId: number, type: LinkSource['type'], uuid: string) {
  const { table, column } = storedTexts[type]
  const row = getDb()
    .select({ id: table.id, name: sql<string>`${'name' in table ? table.name : column}` })
    .from(table)
    .where(
      and(
        eq(table.uuid, uuid),
        eq(table.project_id, projectId),
        type === 'concept' ? undefined : isNull(table.deleted_at),
      ),
    )
    .get()
  // A note's row carries its text as the name, which is turned into a label here.
  if (!row || type !== 'note') return row
  return { ...row, name: currentNoteLabel(projectId, { id: row.id, content: row.name }) }
}
