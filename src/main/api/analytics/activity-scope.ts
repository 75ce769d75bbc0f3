/*
 * Holds what the analytics queries share: the sums over daily rows, the condition that picks a
 * project's counted rows, and the project's goal settings. Queries combine the condition with
 * their own and group the rows by day or by document, so that their figures agree.
 */
import { isWriting } from '@main/api/stats/counted-words'
import { getDb } from '@main/db/database'
import { projectsTable } from '@shared/db/schemas/project'
import { dailyWordCountsTable } from '@shared/db/schemas/writing-stats'
import { and, eq, gte, type SQLWrapper, sql } from 'drizzle-orm'

/**
 * SQL's sum over no rows, or over nulls alone, is null, which becomes 0 here.
 */
export const total = (value: SQLWrapper) => sql<number>`coalesce(sum(${value}), 0)`

/** The sums of a group of daily rows. */
export const dailySums = {
  wordsAdded: total(dailyWordCountsTable.words_added),
  wordsRemoved: total(dailyWordCountsTable.words_removed),
  netWords: total(dailyWordCountsTable.word_count),
}

export function findGoalColumns(projectId: number) {
  return getDb()
    .select({
      name: projectsTable.name,
      targetRorarLength: projectsTable.target_rorar_length,
      targetDeadlineDate: projectsTable.target_deadline_date,
      writingDaysMask: projectsTable.writing_days_mask,
      analyticsStartDate: projectsTable.analytics_start_date,
    })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
}

/**
 * For callers that can't go on without the project, where `findGoalColumns` gives undefined.
 */
export function readGoalColumns(projectId: number) {
  const columns = findGoalColumns(projectId)
  if (!columns) throw new Error(`Project with id ${projectId} not found`)
  return columns
}

/** The days' writing, from a day on: by default the project's analytics start date. */
export function countedDailyRows(
  projectId: number,
  startDate = findGoalColumns(projectId)?.analyticsStartDate ?? null,
) {
  // Only an omitted start date is looked up: an explicit null leaves the days without a lower
  // bound, as `and` skips undefined conditions.
  return and(
    eq(dailyWordCountsTable.project_id, projectId),
    startDate ? gte(dailyWordCountsTable.date, startDate) : undefined,
    isWriting(dailyWordCountsTable),
  )
}
