/*
 * Keeps one stored word total per project, so that it need not be counted at each request. Reading
 * returns the stored total unless it is missing or stale; then it counts again and stores the
 * result in a transaction. A writer can make the same check on its own database handle, which
 * leaves the next reader nothing to store.
 */
import { type Database, getDb, inTransaction } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { now } from '@shared/db/columns'
import { projectWordCountTotalsTable as totalsTable } from '@shared/db/schemas/writing-stats'
import { eq, sql } from 'drizzle-orm'
import { calculateProjectTotalWordCount } from './counted-words'

export function getProjectTotalWordCount(projectId: number): number {
  return readKeptTotal(getDb(), projectId) ?? reconcileProjectWordCountTotal(projectId)
}

export function reconcileProjectWordCountTotal(projectId: number): number {
  return inTransaction(transaction => countAnew(transaction, projectId))
}

/**
 * Brings the total up to date with the change that made it stale. Otherwise the next reader would
 * store it, and a computer that only showed a figure would have a change to sync.
 */
export function keepProjectWordTotal(database: Database, projectId: number): void {
  if (readKeptTotal(database, projectId) === null) countAnew(database, projectId)
}

/**
 * Null stands for a missing row as well as a stale one. A fresh total of 0 is a valid result, so
 * callers have to test for null, not for a falsy value.
 */
function readKeptTotal(database: Database, projectId: number): number | null {
  const total = storedTotal(database).get({ projectId })
  return total?.is_stale === 0 ? total.total_words : null
}

const storedTotal = preparedQuery(database =>
  database
    .select()
    .from(totalsTable)
    .where(eq(totalsTable.project_id, sql.placeholder('projectId'))),
)

function countAnew(database: Database, projectId: number): number {
  const total_words = calculateProjectTotalWordCount(database, projectId)
  storeTotal(database).run({ projectId, total_words })
  return total_words
}

const storeTotal = preparedQuery((database: Database) => {
  const total_words = sql`${sql.placeholder('total_words')}`
  // Shared by the insert and the conflict branch, so a recount also clears the stale mark on an
  // existing row.
  const current = { total_words, is_stale: 0, updated_at: now }
  return database
    .insert(totalsTable)
    .values({ project_id: sql.placeholder('projectId'), ...current })
    .onConflictDoUpdate({ target: totalsTable.project_id, set: current })
})
