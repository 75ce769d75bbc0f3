/*
 * Reads a project's writing day by day from the daily word counts, and sums it up by month or
 * lists its years. The queries share the condition of `countedDailyRows`, so the analytics start
 * date and the choice of counted rows hold for all of them. Days without rows are absent from
 * their results; `fillActivityDates` puts them in for callers that need an unbroken range.
 */
import { isTowardsGoal } from '@main/api/stats/counted-words'
import { getDb } from '@main/db/database'
import { dailyWordCountsTable as daily } from '@shared/db/schemas/writing-stats'
import { dateKeysBetween } from '@shared/stats/date-key'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, desc, eq, type SQLWrapper, sql } from 'drizzle-orm'
import { countedDailyRows, dailySums, total } from './activity-scope'

export type ActivityDay = { readonly date: string } & Readonly<typeof NO_ACTIVITY>
export type DailyActivity = ActivityDay & { readonly count: number }

/**
 * Stands in for a day without rows, and gives `ActivityDay` its fields: a figure added here must
 * also be selected in `getDailyActivity`.
 */
const NO_ACTIVITY = {
  segments: 0,
  concepts: 0,
  segmentsAdded: 0,
  segmentsRemoved: 0,
  conceptsAdded: 0,
  conceptsRemoved: 0,
}

/**
 * Sums one kind of document within a day's group, so that a single query gives both kinds side by
 * side. A day with only segments has 0 for concepts.
 */
const totalOf = (kind: 'segment' | 'concept', column: SQLWrapper) =>
  sql<number>`coalesce(sum(${column}) FILTER (WHERE ${daily.entity_type} = ${kind}), 0)`

/** The days with counted writing, oldest first. */
export function getDailyActivity(projectId: number): DailyActivity[] {
  return getDb()
    .select({
      date: daily.date,
      count: dailySums.netWords,
      segments: totalOf('segment', daily.word_count),
      concepts: totalOf('concept', daily.word_count),
      segmentsAdded: totalOf('segment', daily.words_added),
      segmentsRemoved: totalOf('segment', daily.words_removed),
      conceptsAdded: totalOf('concept', daily.words_added),
      conceptsRemoved: totalOf('concept', daily.words_removed),
    })
    .from(daily)
    .where(countedDailyRows(projectId))
    .groupBy(daily.date)
    .orderBy(daily.date)
    .all()
}

/**
 * Gives one entry for each date between the two, in order, and drops rows outside them. The
 * combined count is left out, since it would repeat segments plus concepts.
 */
export function fillActivityDates(rows: readonly DailyActivity[], start: string, end: string) {
  const byDate = new Map(rows.map(row => [row.date, row]))
  return dateKeysBetween(start, end).map((date): ActivityDay => {
    const { count: _, ...day } = byDate.get(date) ?? { date, count: 0, ...NO_ACTIVITY }
    return day
  })
}

export function getDailyWordCounts(projectId: number) {
  const { netWords: wordCount, wordsAdded, wordsRemoved } = dailySums
  // The filter narrows this sum alone: with 40 words in a chapter and 500 in a draft outside the
  // total, the day has 40 goal words and 540 in all.
  const goalWords = sql<number>`coalesce(sum(${daily.word_count}) FILTER (WHERE ${isTowardsGoal(projectId)}), 0)`
  return getDb()
    .select({ date: daily.date, wordCount, goalWords, wordsAdded, wordsRemoved })
    .from(daily)
    .where(countedDailyRows(projectId))
    .groupBy(daily.date)
    .all()
    .map(day => ({ ...day, activityScore: day.wordsAdded + day.wordsRemoved }))
}

export function getDailyConceptWordCounts(projectId: number) {
  return getDb()
    .select({ date: daily.date, count: total(daily.word_count) })
    .from(daily)
    .where(and(countedDailyRows(projectId), eq(daily.entity_type, 'concept')))
    .groupBy(daily.date)
    .all()
}

export function getMonthlyWordCounts(projectId: number) {
  // The month's first day is built and formatted in UTC. In a local zone west of Greenwich,
  // midnight of 1 March would be labelled February.
  const label = new Intl.DateTimeFormat(undefined, {
    month: 'short',
    year: 'numeric',
    timeZone: 'UTC',
  })
  // The first seven characters of a date, such as 2025-03, keep the same month of different years
  // apart.
  const months = groupPairs(
    getDailyActivity(projectId).map(({ date, count }) => [date.slice(0, 7), count] as const),
  )
  return [...months].map(([month, counts]) => ({
    month: label.format(new Date(`${month}-01T00:00:00Z`)),
    count: counts.reduce((sum, count) => sum + count, 0),
  }))
}

export function getFirstActivityDate(projectId: number): string | null {
  const first = getDb()
    .select({ date: daily.date })
    .from(daily)
    .where(countedDailyRows(projectId))
    .orderBy(daily.date)
    .limit(1)
    .get()
  return first?.date ?? null
}

/** Newest first. */
export function getAvailableYears(projectId: number): number[] {
  // Cast to a number, so that 2025-03-09 gives 2025 and not text.
  const year = sql<number>`cast(substr(${daily.date}, 1, 4) AS INTEGER)`
  return getDb()
    .selectDistinct({ year })
    .from(daily)
    .where(countedDailyRows(projectId))
    .orderBy(desc(year))
    .all()
    .map(row => row.year)
}
