import { getDb, inTransaction } from '@main/db/database'
import { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { dailyWordCountsTable as daily } from '@shared/db/schemas/writing-stats'
import { and, eq, gt, lt, type SQL } from 'drizzle-orm'

const SUSPICIOUS_WORDS_A_DAY = 10_000

/** Counts that look wrong, whether or not their documents count. */
export function diagnoseWordCountIssues(projectId: number) {
  const { id, entity_type, entity_id, date, word_count } = daily
  const days = (condition: SQL) =>
    getDb()
      .select({ id, entity_type, entity_id, date, word_count })
      .from(daily)
      .where(and(eq(daily.project_id, projectId), condition))
      .all()
  const negativeIn = (table: typeof segmentsTable | typeof conceptsTable) =>
    getDb()
      .select({ id: table.id, name: table.name, word_count: table.word_count })
      .from(table)
      .where(and(eq(table.project_id, projectId), lt(table.word_count, 0)))
      .all()
  return {
    negativeWordCounts: days(lt(word_count, 0)),
    suspiciousWordCounts: days(gt(word_count, SUSPICIOUS_WORDS_A_DAY)),
    segmentsWithNegativeCounts: negativeIn(segmentsTable),
    conceptsWithNegativeCounts: negativeIn(conceptsTable),
  }
}

/** In every project. It also erases days on which more was cut than written, so no page offers it. */
export function cleanupNegativeWordCounts(): void {
  inTransaction(transaction =>
    transaction.update(daily).set({ word_count: 0 }).where(lt(daily.word_count, 0)).run(),
  )
}
