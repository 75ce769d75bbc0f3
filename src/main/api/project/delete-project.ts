/*
 * Deletes a project in two stages. A transaction marks it as unfinished, detaches it from its
 * series and closes the gap there; the cleanup starts only after that call has returned.
 */
import { compactSeriesOrder } from '@main/api/library/series-order'
import { inTransaction, type Transaction } from '@main/db/database'
import { isFinishedProject, UNFINISHED } from '@main/db/live-rows'
import { projectsTable } from '@shared/db/schemas/project'
import { logProjectAction } from './action-log'
import type { ProjectRow } from './project-record'
import { removeUnfinishedProjects } from './unfinished-projects'

/**
 * Removes a project for good: it is gone at once, and its rows and pictures follow once it can't come back.
 */
export function deleteProject(projectId: number): Promise<ProjectRow[]> {
  return logProjectAction('delete', { projectId }, () => {
    const deleted = inTransaction(transaction => takeOutOfLibrary(transaction, projectId))
    removeUnfinishedProjects()
    return deleted
  })
}

function takeOutOfLibrary(transaction: Transaction, projectId: number): ProjectRow[] {
  const isBook = isFinishedProject(projectId)
  // Read before the update, which clears series_id: the loop below needs the old series, and the
  // caller gets the row as it was. If nothing matches, the list is empty and no series is touched.
  const books = transaction.select().from(projectsTable).where(isBook).all()
  transaction
    .update(projectsTable)
    .set({ archived: UNFINISHED, series_id: null })
    .where(isBook)
    .run()
  for (const { series_id } of books) {
    if (series_id !== null) compactSeriesOrder(transaction, series_id)
  }
  return books
}
