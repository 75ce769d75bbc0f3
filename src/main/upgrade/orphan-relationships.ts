import { writeMigrationManifest } from '@main/db/migration-manifest'
import type { DataMigration } from './migration'

const isGone = (end: string) => `${end}_type IN ('concept', 'segment')
  AND (${end}_type, ${end}_id) NOT IN (
    SELECT 'concept', id FROM concepts UNION ALL SELECT 'segment', id FROM segments)`

const ORPHANS = `FROM relationships WHERE (${isGone('source')}) OR (${isGone('target')})`

/**
 * A document that was deleted for good once left its relationships behind, where no page shows them. A
 * document in the trash keeps its own.
 */
export const runOrphanRelationshipsV1Migration: DataMigration = ({ sqlite, projectDir }) => {
  const relationships = sqlite.prepare(`SELECT * ${ORPHANS}`).all()
  if (relationships.length === 0) return
  const attributes = sqlite
    .prepare(
      `SELECT * FROM relationship_attributes WHERE relationship_id IN (SELECT id ${ORPHANS})`,
    )
    .all()
  writeMigrationManifest(projectDir, 'orphan_relationships_v1', { relationships, attributes })
  sqlite.prepare(`DELETE ${ORPHANS}`).run()
}
