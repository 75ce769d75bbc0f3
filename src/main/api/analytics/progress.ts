/*
 * Reports what was done on a project within a period: words by day, segments touched, concepts
 * created, and the figures of each segment. The period is first narrowed by the project's
 * analytics start date, and both reports take their daily rows from that same scope. Words come
 * from the daily history, but created concepts from their own table, where times have to be
 * matched to local days.
 */
import { getDb } from '@main/db/database'
import { isLiveConceptOf } from '@main/db/live-rows'
import { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { dailyWordCountsTable as daily } from '@shared/db/schemas/writing-stats'
import { parseDateKeyAsLocalDate, shiftDateKey, toLocalDateKey } from '@shared/stats/date-key'
import { type ProgressPeriod, progressDateRange } from '@shared/stats/progress-period'
import { and, count, countDistinct, eq, gte, lt, lte, min, sql } from 'drizzle-orm'
import { countedDailyRows, dailySums, findGoalColumns } from './activity-scope'

/**
 * Ten words added and ten removed net to 0, but still touch the segment; a row of zeros doesn't.
 */
const isChangedSegment = sql`${daily.entity_type} = 'segment'
  AND (${daily.words_added} <> 0 OR ${daily.words_removed} <> 0 OR ${daily.word_count} <> 0)`

/** A period of a project, cut short by its analytics start date. */
function getProgressScope(projectId: number, period: ProgressPeriod) {
  const { startDate: periodStart, endDate } = progressDateRange(period)
  const analyticsStart = findGoalColumns(projectId)?.analyticsStartDate
  // The later date wins: a week from 4 March stays as it is when analytics start on the 2nd. A
  // period without a start counts as the empty string, which sorts before any date.
  const startDate =
    analyticsStart && analyticsStart > (periodStart ?? '') ? analyticsStart : periodStart
  const rows = and(lte(daily.date, endDate), countedDailyRows(projectId, startDate))
  return { startDate, endDate, rows }
}

export function getProjectProgress(projectId: number, period: ProgressPeriod) {
  const { startDate, endDate, rows } = getProgressScope(projectId, period)
  const days = getDb()
    .select({ date: daily.date, ...dailySums })
    .from(daily)
    .where(rows)
    .groupBy(daily.date)
    .orderBy(daily.date)
    .all()
  // Counted over the whole period, since adding up the days would count a segment again for each
  // day it was changed.
  const touched = getDb()
    .select({ segments: countDistinct(daily.entity_id) })
    .from(daily)
    .where(and(rows, isChangedSegment))
    .get()
  const created = readCreatedConcepts(projectId, startDate, endDate)
  // Matters only to a period without a start of its own: it then begins with the first writing or
  // the first created concept, whichever is earlier, or on the last day if there is neither.
  const firstDays = [
    days[0]?.date ?? endDate,
    created.first ? toLocalDateKey(created.first) : endDate,
  ]
  return {
    startDate: startDate ?? firstDays.sort()[0]!,
    endDate,
    days,
    segmentsTouched: touched?.segments ?? 0,
    conceptsCreated: created.count,
  }
}

/**
 * Creation is a moment and not a date, so the range runs from local midnight of the first day up
 * to, but not including, midnight after the last. A concept made late on the last day still
 * counts.
 */
function readCreatedConcepts(projectId: number, startDate: string | null, endDate: string) {
  const { created_at } = conceptsTable
  return getDb()
    .select({ count: count(), first: min(created_at) })
    .from(conceptsTable)
    .where(
      and(
        isLiveConceptOf(projectId),
        startDate ? gte(created_at, parseDateKeyAsLocalDate(startDate)) : undefined,
        lt(created_at, parseDateKeyAsLocalDate(shiftDateKey(endDate, 1))),
      ),
    )
    .get()!
}

/** A segment that was deleted for good keeps its figures, and has no name. */
export function getProjectSegmentActivity(projectId: number, period: ProgressPeriod) {
  // Takes segments in the trash too, so that they keep their names in the report.
  const segments = getDb()
    .select({ id: segmentsTable.id, name: segmentsTable.name })
    .from(segmentsTable)
    .where(eq(segmentsTable.project_id, projectId))
    .all()
  const names = new Map(segments.map(({ id, name }) => [id, name]))
  // The ids can be looked up among the segments only because `isChangedSegment` leaves out other
  // kinds of documents, whose ids may be the same numbers.
  return getDb()
    .select({ id: daily.entity_id, ...dailySums })
    .from(daily)
    .where(and(getProgressScope(projectId, period).rows, isChangedSegment))
    .groupBy(daily.entity_id)
    .all()
    .map(row => ({ ...row, name: names.get(row.id) ?? null, available: names.has(row.id) }))
}
