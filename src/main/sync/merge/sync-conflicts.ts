import { readOpenDatabase } from '@main/db/database'
import { getSetupStore } from '@main/storage/setup-record'
import type { SyncConflict } from '@shared/sync/sync-status'
import { createNamer } from '../analysis/name-chapters'

const DISMISSED_KEPT = 500

const readDismissed = () => getSetupStore().get('syncDismissedConflicts') ?? []

const conflictsIn = (ownerType: SyncConflict['ownerType']) => `
  SELECT '${ownerType}' AS ownerType, owner.id AS ownerId, owner.project_id AS projectId,
    owner.name AS title, owner.uuid, branch.id AS branchId, branch.name AS branchName,
    imported_from_device AS device, head_id AS headId
  FROM document_branches AS branch JOIN ${ownerType}s AS owner ON owner.id = ${ownerType}_id
  WHERE imported_from_device IS NOT NULL AND NOT is_primary AND NOT was_primary
    AND branch.deleted_at IS NULL AND owner.deleted_at IS NULL
    AND branch.uuid NOT IN (SELECT value FROM json_each(@dismissed))
    AND NOT EXISTS (
      SELECT 1 FROM document_revisions AS merge JOIN document_branches AS taker ON taker.id = branch_id
      WHERE merge_parent_id = branch.head_id AND branch_id <> branch.id AND origin <> 'restore'
        AND taker.deleted_at IS NULL
    )`

/**
 * Whether a merge on another computer settled a conflict: it took the text of its branch, and went on into a live
 * branch here. One by a computer that had not seen the conflict leads nowhere, and an answer that a restored backup
 * went back from settles nothing.
 */
const SETTLED_ELSEWHERE = `
  WITH RECURSIVE
    merges(id, branch_id) AS (
      SELECT id, branch_id FROM document_revisions AS merge
      WHERE merge_parent_id = @headId AND origin <> 'restore' AND NOT EXISTS (
        SELECT 1 FROM document_branches AS replaced
        JOIN document_revisions AS restore ON restore.merge_parent_id = replaced.head_id
        WHERE replaced.id = merge.branch_id AND deleted_at IS NOT NULL AND restore.origin = 'restore'
      )
      UNION
      SELECT next.id, next.branch_id FROM merges
      JOIN document_branches AS retired ON retired.id = merges.branch_id AND retired.deleted_at IS NOT NULL
      JOIN document_revisions AS next ON next.parent_id = merges.id
        OR (next.merge_parent_id = merges.id AND next.origin <> 'restore')
    )
  SELECT 1 FROM merges JOIN document_branches AS taker ON taker.id = branch_id WHERE deleted_at IS NULL`

type StoredConflict = SyncConflict & { readonly headId: number; readonly uuid: string }

/**
 * The branches that a merge left for the writer; none while the database is closed. They are read from
 * the database, so they outlast a restart, and the computer whose text went onto the branch hears too.
 */
export const listSyncConflicts = (): SyncConflict[] | undefined =>
  readOpenDatabase(connection => {
    const nameOf = createNamer([connection])
    const settledElsewhere = connection.prepare<[{ headId: number }]>(SETTLED_ELSEWHERE)
    return connection
      .prepare<[{ dismissed: string }], StoredConflict>(
        `${conflictsIn('segment')} UNION ALL ${conflictsIn('concept')} ORDER BY branchId`,
      )
      .all({ dismissed: JSON.stringify(readDismissed()) })
      .flatMap(({ headId, uuid, ...conflict }) =>
        settledElsewhere.get({ headId })
          ? []
          : [{ ...conflict, title: nameOf([uuid, conflict.title]) }],
      )
  })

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
