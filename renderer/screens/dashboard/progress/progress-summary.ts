import type { ProjectProgress } from '@pages/foundation/data/stats/writing-stats'
import { calendarDaysBetween, dateKeysBetween } from '@shared/stats/date-key'

type Range = Pick<ProjectProgress, 'startDate' | 'endDate' | 'days'>
type Day = ProjectProgress['days'][number]

const MONTHLY_FROM_DAYS = 60

/**
 * A day has added what the book has grown by in it. Whoever joins two chapters, or takes a deletion back, has
 * written nothing.
 */
const byGrowth = ({ date, netWords }: Day): Day => ({
  date,
  wordsAdded: Math.max(0, netWords),
  wordsRemoved: Math.max(0, -netWords),
  netWords,
})

export function summarizeProgress({ startDate, endDate, days }: Range) {
  const grown = days.map(byGrowth)
  const sum = (field: Exclude<keyof Day, 'date'>) =>
    grown.reduce((total, day) => total + day[field], 0)
  const netWords = sum('netWords')
  return {
    wordsAdded: sum('wordsAdded'),
    wordsRemoved: sum('wordsRemoved'),
    netWords,
    // Adding zero turns the -0 of a small loss into 0.
    dailyAverage:
      Math.round(netWords / Math.max(1, calendarDaysBetween(startDate, endDate) + 1)) + 0,
    activeDays: days.filter(day => day.wordsAdded + day.wordsRemoved > 0 || day.netWords !== 0)
      .length,
    bestDay: grown.reduce<Day | null>(
      (best, day) => (day.wordsAdded > (best?.wordsAdded ?? 0) ? day : best),
      null,
    ),
  }
}

/** One bucket a day, or for a long range one a month, dated by its first day. */
export function bucketProgressDays({ startDate, endDate, days }: Range) {
  const isMonthly = calendarDaysBetween(startDate, endDate) >= MONTHLY_FROM_DAYS
  const keyOf = (date: string) => (isMonthly ? `${date.slice(0, 7)}-01` : date)
  const keys = new Set(dateKeysBetween(startDate, endDate).map(keyOf))
  const buckets = new Map([...keys].map(date => [date, { date, wordsAdded: 0, wordsRemoved: 0 }]))
  for (const day of days.map(byGrowth)) {
    const bucket = buckets.get(keyOf(day.date))
    if (!bucket) continue
    bucket.wordsAdded += day.wordsAdded
    bucket.wordsRemoved += day.wordsRemoved
  }
  return { isMonthly, buckets: [...buckets.values()] }
}
