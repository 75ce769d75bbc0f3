/*
 * Turns the sparse list of days with writing into streaks, a best weekday and gapless series for
 * charts. Nothing here reads the database: the caller passes the days, and `now` can be set to fix
 * what counts as today. Dates are keys such as 2025-03-09, which sort as text in calendar order.
 */
import {
  calendarDaysBetween,
  shiftDateKey,
  toLocalDateKey,
  weekdayOfDateKey,
} from '@shared/stats/date-key'
import { type DailyActivity, fillActivityDates } from './daily-activity'

// All functions take the days of `getDailyActivity`, oldest first.

const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

const TIMEFRAME_EXTRA_DAYS = new Map([
  ['1week', 6],
  ['2weeks', 13],
  ['3months', 89],
  ['1year', 364],
])
const FALLBACK_EXTRA_DAYS = 13
/**
 * 52 whole weeks of seven days.
 */
const GRID_DAYS = 364

/** A streak that reached yesterday still stands: today has only begun. */
export function calculateCurrentStreak(
  days: readonly { readonly date: string }[],
  now = new Date(),
) {
  const lastEditDate = days.at(-1)?.date ?? null
  if (!lastEditDate || calendarDaysBetween(lastEditDate, toLocalDateKey(now)) > 1) {
    return { currentStreak: 0, lastEditDate }
  }
  // In an unbroken run, a day lies as many days before the last one as there are entries after it.
  // For the 6th, 8th and 9th the distances are 3, 1, 0 and the entries 2, 1, 0, so the gap follows
  // index 0 and the streak is 3 - 1 - 0 = 2. Without a gap the index is -1 and all days count.
  const beforeGap = days.findLastIndex(
    ({ date }, at) => calendarDaysBetween(date, lastEditDate) !== days.length - 1 - at,
  )
  return { currentStreak: days.length - 1 - beforeGap, lastEditDate }
}

/** Of weekdays with equal totals the earlier wins; one without any writing never does. */
export function calculateMostProductiveWeekday(days: readonly DailyActivity[]): string {
  if (days.length === 0) return 'No data available'
  const totals = new Map<number, number>()
  for (const { date, count } of days) {
    const weekday = weekdayOfDateKey(date)
    totals.set(weekday, (totals.get(weekday) ?? 0) + count)
  }
  // Totals can be negative, so a weekday without rows must stay absent: as a zero it could win.
  const highest = Math.max(...totals.values())
  return WEEKDAYS.find((_, weekday) => totals.get(weekday) === highest)!
}

export function calculateTimeframeWordCounts(
  days: readonly DailyActivity[],
  timeframe: string,
  now = new Date(),
) {
  const end = toLocalDateKey(now)
  // All time without any writing has no first day, and falls back to the last 14 days.
  const first = timeframe === 'alltime' ? days[0]?.date : undefined
  const extraDays = TIMEFRAME_EXTRA_DAYS.get(timeframe) ?? FALLBACK_EXTRA_DAYS
  return fillActivityDates(days, first ?? shiftDateKey(end, -extraDays), end)
}

/** At most 52 weeks of a year: the current one through today, another through its last day. */
export function calculateActivityData(
  days: readonly DailyActivity[],
  year: number,
  now = new Date(),
) {
  const end = year === now.getFullYear() ? toLocalDateKey(now) : `${year}-12-31`
  // Both ends count, hence the 1: for 2024 the grid runs from 3 January to 31 December.
  const earliest = shiftDateKey(end, 1 - GRID_DAYS)
  const start = earliest > `${year}-01-01` ? earliest : `${year}-01-01`
  return fillActivityDates(days, start, end).map(({ date, segments, concepts, ...day }) => {
    const wordsAdded = day.segmentsAdded + day.conceptsAdded
    const wordsRemoved = day.segmentsRemoved + day.conceptsRemoved
    const activityScore = wordsAdded + wordsRemoved
    return {
      date,
      count: segments + concepts,
      activityScore,
      segments,
      concepts,
      wordsAdded,
      wordsRemoved,
    }
  })
}
