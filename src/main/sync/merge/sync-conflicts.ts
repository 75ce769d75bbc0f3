import { readOpenDatabase } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import type { SyncConflict } from '@shared/sync/sync-status'

const DISMISSED_KEPT = 500

const readDismissed = () => getSetupStore().get('syncDismissedConflicts') ?? []

const conflictsIn = (ownerType: SyncConflict['ownerType']) => `
  SELECT '${ownerType}' AS ownerType, owner.id AS ownerId, owner.project_id AS projectId,
    owner.name AS title, branch.id AS branchId, branch.name AS branchName,
    imported_from_device AS device
  FROM document_branches AS branch JOIN ${ownerType}s AS owner ON owner.id = ${ownerType}_id
  WHERE imported_from_device IS NOT NULL AND NOT is_primary AND NOT was_primary
    AND branch.deleted_at IS NULL AND owner.deleted_at IS NULL
    AND branch.uuid NOT IN (SELECT value FROM json_each(@dismissed))
    AND NOT EXISTS (
      SELECT 1 FROM document_revisions
      WHERE merge_parent_id = head_id AND branch_id <> branch.id AND origin <> 'restore'
    )`

/**
 * The branches that a merge left for the writer; none while the database is closed. They are read from
 * the database, so they outlast a restart, and the computer whose text went onto the branch hears too.
 */
export const listSyncConflicts = (): SyncConflict[] | undefined =>
  readOpenDatabase(connection =>
    connection
      .prepare<[{ dismissed: string }], SyncConflict>(
        `${conflictsIn('segment')} UNION ALL ${conflictsIn('concept')} ORDER BY branchId`,
      )
      .all({ dismissed: JSON.stringify(readDismissed()) }),
  )

/**
 * Remembered on this computer, and by uuid: an install may number the branches anew. One that a merge has
 * settled needs no remembering, and is open again when a backup from before that merge is restored.
 */
export function dismissSyncConflict(branchId: number): void {
  if (!listSyncConflicts()?.some(conflict => conflict.branchId === branchId)) return
  const query = 'SELECT uuid FROM document_branches WHERE id = ?'
  const uuid = readOpenDatabase(connection =>
    connection.prepare<[number], string>(query).pluck().get(branchId),
  )
  if (!uuid) return
  getSetupStore().set('syncDismissedConflicts', [...readDismissed(), uuid].slice(-DISMISSED_KEPT))
}
