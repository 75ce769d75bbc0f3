import { modulo } from '../utils/modulo'
import { type Calendar, type DatePoint, MAX_WORLD_YEAR } from './calendar'
import { datableCalendar } from './datable-calendar'
import { dateOfDayCount, daysSinceEpoch } from './day-count'
import { shiftYear } from './era-years'
import { daysInMonth, monthIndexByNumber } from './months'

export const DURATION_UNITS = ['years', 'months', 'weeks', 'days'] as const
export type DurationUnit = (typeof DURATION_UNITS)[number]
export type RelativeDuration = { readonly [Unit in DurationUnit]?: number }

export type RelativeShift = {
  readonly direction: 'before' | 'after'
  readonly duration: RelativeDuration
}

/** `index` is the month's place in calendar order. */
type Cursor = { readonly year: number; readonly index: number; readonly day: number }

/**
 * Moves a date by years, then months, then weeks and days. The result is as precise as the date or
 * the duration demands. Special days are not counted, nor is year 0 unless the calendar has it. A
 * month that no longer exists counts as the first. Null when the result lies beyond the possible
 * years.
 */
export function shiftedPoint(
  point: DatePoint,
  { direction, duration }: RelativeShift,
  project: Calendar,
): DatePoint | null {
  const calendar = datableCalendar(project)
  const sign = direction === 'after' ? 1 : -1
  const { years = 0, months = 0, weeks = 0 } = duration
  const days = weeks * daysPerWeek(calendar) + (duration.days ?? 0)

  const index = Math.max(0, monthIndexByNumber(calendar.months, point.month))
  let cursor: Cursor | null = { year: point.year, index, day: point.day ?? 1 }
  if (years) cursor = clampDay(addYears(cursor, sign * years, calendar), calendar)
  if (months) cursor = clampDay(addMonths(cursor, sign * months, calendar), calendar)
  if (Math.abs(cursor.year) > MAX_WORLD_YEAR) return null
  if (days) cursor = addDays(cursor, sign * days, calendar)
  if (!cursor) return null

  return {
    year: cursor.year,
    month: months || days ? calendar.months[cursor.index]!.number : point.month,
    day: point.day !== null || days ? cursor.day : null,
  }
}

const daysPerWeek = ({ settings, weekdays }: Calendar) =>
  settings?.days_per_week || weekdays.length || 7

function clampDay(cursor: Cursor, calendar: Calendar): Cursor {
  const length = daysInMonth(cursor.year, calendar.months[cursor.index]!, calendar)
  return { ...cursor, day: Math.max(1, Math.min(cursor.day, length)) }
}

const addYears = (cursor: Cursor, years: number, { settings }: Calendar): Cursor => ({
  ...cursor,
  year: shiftYear(cursor.year, years, settings),
})

function addMonths(cursor: Cursor, months: number, calendar: Calendar): Cursor {
  const count = calendar.months.length
  const index = cursor.index + months
  return addYears({ ...cursor, index: modulo(index, count) }, Math.floor(index / count), calendar)
}

function addDays(cursor: Cursor, days: number, calendar: Calendar): Cursor | null {
  const { year, index, day } = clampDay(cursor, calendar)
  const count = daysSinceEpoch(year, calendar.months[index]!.id, day, calendar) + days
  const date = Number.isSafeInteger(count) ? dateOfDayCount(count, calendar) : null
  return date && { ...date, index: monthIndexByNumber(calendar.months, date.month) }
}
