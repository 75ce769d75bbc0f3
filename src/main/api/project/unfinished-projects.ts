import { getDb, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { UNFINISHED } from '@main/db/live-rows'
import { writeInSteps } from '@main/db/write-in-steps'
import { runBackupOperation } from '@main/storage/operation-queue'
import { chunksOf } from '@main/utils/chunks'
import { debugLogger } from '@main/utils/logger'
import { conceptsTable } from '@shared/db/schemas/concept'
import { projectsTable } from '@shared/db/schemas/project'
import { searchIndexTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq, sql } from 'drizzle-orm'
import { keepWorkspacePictures } from './keep-workspace-pictures'

let lastWork: Promise<unknown> = Promise.resolve()

/**
 * Copies or deletes a book bit by bit while the writer goes on. In the queue, so that no backup holds half
 * of it and no restore replaces the database underneath.
 */
export function workOnUnfinished<Result>(work: () => Promise<Result>): Promise<Result> {
  const outcome = runBackupOperation(work)
  lastWork = outcome.catch(() => {})
  return outcome
}

/** For the end of the program: who closes the window meanwhile still wants the copy. */
export const finishUnfinished = () => lastWork

const ROWS_AT_ONCE = 20

/**
 * Removes what is there of deleted books, and of those whose copying failed or was cut short by the
 * program's end. Never rejects: what stays is out of sight, and has its next turn when the program starts.
 */
export const removeUnfinishedProjects = () =>
  writeInSteps(deletions()).catch(error =>
    debugLogger.database('error', 'Could not remove an unfinished book', error),
  )

function* deletions() {
  const unfinished = getDb()
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(eq(projectsTable.archived, UNFINISHED))
    .all()
  for (const { id } of unfinished) yield* deletionsOf(id)
}

/** The rows that take long; the others go with the project. */
function* deletionsOf(projectId: number) {
  yield (transaction: Transaction) => deleteOwnedRows(transaction, projectId)
  for (const table of [searchIndexTable, segmentsTable, conceptsTable]) {
    const rows = getDb()
      .select({ id: table.id })
      .from(table)
      .where(eq(table.project_id, projectId))
      .all()
    for (const ids of chunksOf(
      rows.map(({ id }) => id),
      ROWS_AT_ONCE,
    )) {
      yield (transaction: Transaction) =>
        void transaction.delete(table).where(isOneOf(table.id, ids)).run()
    }
  }
  yield (transaction: Transaction) => {
    keepWorkspacePictures(transaction, projectId)
    transaction.delete(projectsTable).where(eq(projectsTable.id, projectId)).run()
  }
}

/**
 * Attributes, and the order of relationships, know their owner by kind and id only, so no cascade reaches
 * them. Relative dates go first: they hold on to the attribute that they count from.
 */
function deleteOwnedRows(transaction: Transaction, projectId: number): void {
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
