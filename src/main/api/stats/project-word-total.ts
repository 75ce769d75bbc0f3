import { type Database, getDb, inTransaction, type Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { projectWordCountTotalsTable as totalsTable } from '@shared/db/schemas/writing-stats'
import { eq } from 'drizzle-orm'
import { calculateProjectTotalWordCount } from './counted-words'

export function getProjectTotalWordCount(projectId: number): number {
  return readKeptTotal(getDb(), projectId) ?? inTransaction(tx => countAnew(tx, projectId))
}

export function reconcileProjectWordCountTotal(projectId: number): number {
  return inTransaction(transaction => countAnew(transaction, projectId))
}

/**
 * Called by whoever changed what counts, in the same transaction. Left stale, the total would be
 * written by the next reader, and a computer that only showed a figure would have a change to sync.
 */
export function keepProjectWordTotal(transaction: Transaction, projectId: number): void {
  if (readKeptTotal(transaction, projectId) === null) countAnew(transaction, projectId)
}

function readKeptTotal(database: Database, projectId: number): number | null {
  const total = database
    .select()
    .from(totalsTable)
    .where(eq(totalsTable.project_id, projectId))
    .get()
  return total?.is_stale === 0 ? total.total_words : null
}

function countAnew(transaction: Transaction, projectId: number): number {
  const total_words = calculateProjectTotalWordCount(transaction, projectId)
  transaction
    .insert(totalsTable)
    .values({ project_id: projectId, total_words, is_stale: 0 })
    .onConflictDoUpdate({
      target: totalsTable.project_id,
      set: { total_words, is_stale: 0, updated_at: now },
    })
    .run()
  return total_words
}
