import { getSqliteConnection, inTransaction } from '@main/db/database'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from '@main/db/open-database'
import type { DocumentKind } from '@shared/content/rich-content'
import { createRevisionLookup } from '../analysis/table-rows'
import { getOwnDevice } from '../state/sync-folder'
import { buildUuidIdMaps, findEntityId } from './id-maps'
import { importBranchesOfMerges } from './import-branch'
import type { MergeContext } from './merge-context'
import { recordGoingBack } from './merge-document'

type Head = { readonly ownerType: DocumentKind; readonly ownerId: number; readonly uuid: string }

/**
 * After a backup was restored, its texts follow those that they replaced. Other computers may have merged
 * the replaced ones long before they meet this one, and would take the restored texts for older ones.
 * Conflicts that came after the backup stay: the other text may be what its writer still sees.
 */
export const recordReplacedHistory = (replacedDatabase: string): void =>
  withSqliteDatabase(replacedDatabase, READ_ONLY, connection =>
    inTransaction(transaction => {
      const live = getSqliteConnection()
      const replaced = { connection, ids: buildUuidIdMaps(live, connection) }
      const context: MergeContext = {
        transaction,
        live,
        device: getOwnDevice(),
        remote: replaced,
        base: replaced,
        otherBases: [],
        mergesByAwaitedParent: new Map(),
      }
      importBranchesOfMerges(context)
      const findRevision = createRevisionLookup(live)
      for (const { ownerType: type, ownerId, uuid } of readPrimaryHeads(connection)) {
        const id = findEntityId(replaced.ids, type, ownerId)
        if (id === undefined || findRevision(uuid) !== undefined) continue
        recordGoingBack(context, { type, id }, uuid)
      }
    }),
  )

const readPrimaryHeads = (connection: SqliteConnection) =>
  connection
    .prepare<[], Head>(
      `SELECT iif(segment_id IS NULL, 'concept', 'segment') AS ownerType,
        coalesce(segment_id, concept_id) AS ownerId, head.uuid
      FROM document_branches JOIN document_revisions AS head ON head.id = head_id
      WHERE is_primary`,
    )
    .all()
