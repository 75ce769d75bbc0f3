import { compactSeriesOrder } from '@main/api/library/series-order'
import { inTransaction, type Transaction } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { eq, sql } from 'drizzle-orm'
import { logProjectAction } from './action-log'
import type { ProjectRow } from './project-record'

/** Removes a project for good. Its files stay in the workspace folder. */
export function deleteProject(projectId: number): Promise<ProjectRow[]> {
  return logProjectAction('delete', { projectId }, () =>
    inTransaction(transaction => deleteProjectRows(transaction, projectId)),
  )
}

export function deleteProjectRows(transaction: Transaction, projectId: number): ProjectRow[] {
  deleteProjectAttributes(transaction, projectId)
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
 * Attributes know their owner by kind and id only, so no cascade reaches them. Relative dates go
 * first: they hold on to the attribute that they count from.
 */
function deleteProjectAttributes(transaction: Transaction, projectId: number): void {
  const owned = sql`
    SELECT attributes.id FROM attributes
    JOIN (
      SELECT 'concept' AS kind, id FROM concepts WHERE project_id = ${projectId}
      UNION ALL SELECT 'segment', id FROM segments WHERE project_id = ${projectId}
      UNION ALL SELECT 'folder', id FROM folders WHERE project_id = ${projectId}
    ) AS owner ON owner.kind = attributes.entity_type AND owner.id = attributes.entity_id`
  transaction.run(sql`DELETE FROM relative_date_attributes WHERE attribute_id IN (${owned})`)
  transaction.run(sql`DELETE FROM attributes WHERE id IN (${owned})`)
}
