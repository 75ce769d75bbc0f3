import { dateKeysBetween, weekdayOfDateKey } from '@shared/stats/date-key'
import { clamp } from '@shared/utils/clamp'

export const WORD_ACTIVITY_VIEWS = ['daily', 'weekly', 'cumulative'] as const
export type WordActivityView = (typeof WORD_ACTIVITY_VIEWS)[number]

export type ActivityValue = { readonly date: string; readonly value: number }
type DayCell = ActivityValue & { readonly isFuture: boolean; readonly row: number }

/** A day, or in the week views a week that is dated by its first day. */
export type ActivityCell = DayCell & {
  readonly column: number
  /** One square for a day, seven for a week, top to bottom. */
  readonly levels: readonly number[]
}

const WEEKDAYS = [0, 1, 2, 3, 4, 5, 6]

/** The year's days in weeks from Sunday to Saturday; the first and the last may be partial. */
export function buildYearWeeks(days: readonly ActivityValue[], year: number, today: string) {
  const values = new Map(days.map(({ date, value }) => [date, Math.max(0, value)]))
  const weeks: DayCell[][] = []
  for (const date of dateKeysBetween(`${year}-01-01`, `${year}-12-31`)) {
    const row = weekdayOfDateKey(date)
    if (row === 0 || weeks.length === 0) weeks.push([])
    const isFuture = date > today
    weeks.at(-1)!.push({ date, row, isFuture, value: isFuture ? 0 : (values.get(date) ?? 0) })
  }
  return weeks
}

/** 0 for nothing, else the quarter of the maximum that the value reaches into. */
export const activityLevel = (value: number, maximum: number) =>
  value <= 0 || maximum <= 0 ? 0 : clamp(Math.ceil((value / maximum) * 4), 1, 4)

export function buildActivityCells(
  weeks: readonly DayCell[][],
  view: WordActivityView,
): ActivityCell[] {
  if (view !== 'daily') return buildWeekCells(weeks, view === 'cumulative')
  const maximum = Math.max(...weeks.flat().map(({ value }) => value))
  return weeks.flatMap((week, column) =>
    week.map(day => ({ ...day, column, levels: [activityLevel(day.value, maximum)] })),
  )
}

function buildWeekCells(weeks: readonly DayCell[][], isCumulative: boolean): ActivityCell[] {
  let total = 0
  const values = weeks.map(week => {
    total = week.reduce((sum, { value }) => sum + value, isCumulative ? total : 0)
    return total
  })
  const maximum = Math.max(...values)
  return weeks.map(([firstDay], column) => {
    const value = firstDay!.isFuture ? 0 : values[column]!
    const filled = Math.ceil((value / (maximum || 1)) * 7)
    const levels = WEEKDAYS.map(row => (row >= 7 - filled ? activityLevel(value, maximum) : 0))
    return { ...firstDay!, row: 0, column, value, levels }
  })
}

/** The column of the week in which each month begins. */
export const findMonthColumns = (cells: readonly ActivityCell[], year: number) =>
  Array.from({ length: 12 }, (_, index) => {
    const month = `${year}-${String(index + 1).padStart(2, '0')}-01`
    return { month, column: cells.findLast(({ date }) => date <= month)?.column ?? 0 }
  })
