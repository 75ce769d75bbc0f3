import { isDeepStrictEqual } from 'node:util'
import { writeMigrationManifest } from '@main/db/migration-manifest'
import { READ_ONLY, withSqliteDatabase } from '@main/db/open-database'
import { debugLogger } from '@main/utils/logger'
import type { DataMigration } from './migration'

const SAME =
  'source_type, source_id, target_type, target_id, type_id, notes, created_at, updated_at'

const isLive = (end: string) => `(${end}_type, ${end}_id, type.project_id) IN (
  SELECT 'concept', id, project_id FROM concepts WHERE deleted_at IS NULL
  UNION ALL SELECT 'segment', id, project_id FROM segments WHERE deleted_at IS NULL)`

const referringIds = [
  ...['relationship_attributes', 'relationship_item_order'].map(
    table => `SELECT relationship_id FROM ${table}`,
  ),
  ...[
    'entity_notes_junction',
    'entity_labels_junction',
    'attributes',
    'kanban_card_order',
    'word_count_events',
  ].map(table => `SELECT entity_id FROM ${table} WHERE entity_type = 'relationship'`),
].join(' UNION ')

/** Copies that were never edited and that nothing refers to, each with the oldest such copy, which stays. */
const CANDIDATES = `
  WITH untouched AS (
    SELECT r.* FROM relationships AS r JOIN relationship_types AS type ON type.id = r.type_id
    WHERE r.deleted_at IS NULL AND type.deleted_at IS NULL AND coalesce(r.notes, '') = ''
      AND r.created_at = r.updated_at AND ${isLive('source')} AND ${isLive('target')}
      AND r.id NOT IN (${referringIds})
  )
  SELECT * FROM (SELECT id, ${SAME}, min(id) OVER (PARTITION BY ${SAME}) AS keep_id FROM untouched)
  WHERE id <> keep_id ORDER BY id`

type Candidate = { readonly id: number; readonly keep_id: number }

/** Trashes duplicate relationships, but only while a verified backup holds the same rows. */
export const runRelationshipDuplicatesV1Migration: DataMigration = ({
  sqlite,
  projectDir,
  verifiedStartupBackupPath: backupPath,
}) => {
  const candidates = sqlite.prepare<[], Candidate>(CANDIDATES).all()
  if (candidates.length === 0) return
  if (!isBackedUp(candidates, backupPath)) return 'postponed'
  writeMigrationManifest(projectDir, 'relationship_duplicates_v1', { backupPath, candidates })
  const trash = sqlite.prepare('UPDATE relationships SET deleted_at = unixepoch() WHERE id = ?')
  const removedIds = candidates.map(({ id }) => id)
  for (const id of removedIds) trash.run(id)
  return () =>
    debugLogger.database('success', 'Duplicate relationships soft-deleted', {
      removedIds,
      backupPath,
    })
}

function isBackedUp(candidates: readonly Candidate[], backupPath: string | undefined): boolean {
  const skip = (why: string, error?: unknown) => {
    debugLogger.database('warn', `Skipping relationship cleanup ${why}`, error)
    return false
  }
  if (!backupPath) return skip('without a verified startup backup')
  try {
    const matches = withSqliteDatabase(backupPath, READ_ONLY, backup => {
      const read = backup.prepare(
        `SELECT ${SAME} FROM relationships WHERE id = ? AND deleted_at IS NULL`,
      )
      return candidates.every(({ id, keep_id, ...fields }) =>
        [id, keep_id].every(each => isDeepStrictEqual(read.get(each), fields)),
      )
    })
    return matches || skip('because its startup backup does not match')
  } catch (error) {
    return skip('because its startup backup is unavailable', error)
  }
}
