import { compactSeriesOrder } from '@main/api/library/series-order'
import { inTransaction, type Transaction } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { eq, sql } from 'drizzle-orm'
import { logProjectAction } from './action-log'
import { keepWorkspacePictures } from './keep-workspace-pictures'
import type { ProjectRow } from './project-record'

/** Removes a project for good. Its files stay in the workspace folder. */
export function deleteProject(projectId: number): Promise<ProjectRow[]> {
  return logProjectAction('delete', { projectId }, () =>
    inTransaction(transaction => deleteProjectRows(transaction, projectId)),
  )
}

export function deleteProjectRows(transaction: Transaction, projectId: number): ProjectRow[] {
  keepWorkspacePictures(transaction, projectId)
  deleteOwnedRows(transaction, projectId)
  const deleted = transaction
    .delete(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .returning()
    .all()
  for (const { series_id } of deleted) {
    if (series_id !== null) compactSeriesOrder(transaction, series_id)
  }
  return deleted
}

/**
 * Attributes, and the order of relationships, know their owner by kind and id only, so no cascade reaches
 * them. Relative dates go first: they hold on to the attribute that they count from.
 */
export function deleteOwnedRows(transaction: Transaction, projectId: number): void {
  const isOwned = sql`(entity_type, entity_id) IN (
    SELECT 'concept', id FROM concepts WHERE project_id = ${projectId}
    UNION ALL SELECT 'segment', id FROM segments WHERE project_id = ${projectId}
    UNION ALL SELECT 'folder', id FROM folders WHERE project_id = ${projectId})`
  transaction.run(sql`
    DELETE FROM relative_date_attributes
    WHERE attribute_id IN (SELECT id FROM attributes WHERE ${isOwned})`)
  transaction.run(sql`DELETE FROM attributes WHERE ${isOwned}`)
  transaction.run(sql`DELETE FROM relationship_group_order WHERE ${isOwned}`)
}
