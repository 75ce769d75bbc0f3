import { getDb, inTransaction, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { writeInSteps } from '@main/db/write-in-steps'
import { chunksOf } from '@main/utils/chunks'
import { debugLogger } from '@main/utils/logger'
import { conceptsTable } from '@shared/db/schemas/concept'
import { projectsTable } from '@shared/db/schemas/project'
import { searchIndexTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { deleteOwnedRows, deleteProjectRows } from './delete-project'

/**
 * `archived` of a book that is still being copied. It stands neither in the library nor in the archive,
 * so nobody sees half of it.
 */
export const UNFINISHED = 2

const ROWS_AT_ONCE = 20

/**
 * Removes what is there of books whose copying failed, or that the program's end cut short. Never rejects:
 * what stays is out of sight, and has its next turn when the program starts.
 */
export const removeUnfinishedProjects = () =>
  removeAll().catch(error =>
    debugLogger.database('error', 'Could not remove an unfinished copy of a book', error),
  )

async function removeAll(): Promise<void> {
  const unfinished = getDb()
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(eq(projectsTable.archived, UNFINISHED))
    .all()
  for (const { id } of unfinished) {
    await writeInSteps(deletionsOfDocuments(id))
    inTransaction(transaction => deleteProjectRows(transaction, id))
  }
}

/** The rows that take long; the others go with the project. */
function* deletionsOfDocuments(projectId: number) {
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
}
