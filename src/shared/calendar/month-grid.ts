import { modulo } from '../utils/modulo'
import { type Calendar, type Month, perCalendar } from './calendar'
import { baseMonthLength, daysInMonth, leapDaysOfMonth, monthIndexById } from './months'
import { weekdayIndex } from './weekdays'

/** A placeholder has day 0 and month id 0. */
export type MonthGridCell = {
  readonly day: number
  readonly monthId: number
  readonly isCurrentMonth: boolean
}

export type MonthGrid = {
  readonly selectedMonth: Month
  /** A whole number of weeks. Special days move the weekday but are never cells. */
  readonly cells: readonly MonthGridCell[]
  /** The neighbors within the year; the grid never reaches into another year. */
  readonly prev: Month | null
  readonly next: Month | null
}

const PLACEHOLDER: MonthGridCell = { day: 0, monthId: 0, isCurrentMonth: false }

/** Null when the calendar has no weekdays or no such month. */
export function buildMonthGrid(
  year: number,
  monthId: number,
  calendar: Calendar,
): MonthGrid | null {
  const { months, weekdays } = calendar
  const index = monthIndexById(months, monthId)
  const selectedMonth = months[index]
  if (!selectedMonth || weekdays.length === 0) return null
  const prev = months[index - 1] ?? null
  const next = months[index + 1] ?? null
  const lengthOf = (month: Month | null) => (month ? daysInMonth(year, month, calendar) : 0)

  const run = (month: Month | null, firstDay: number, count: number) => {
    const length = lengthOf(month)
    return Array.from({ length: count }, (_, offset): MonthGridCell => {
      const day = firstDay + offset
      if (!month || day < 1 || day > length) return PLACEHOLDER
      return { day, monthId: month.id, isCurrentMonth: month === selectedMonth }
    })
  }
  const leading = weekdayIndex(year, monthId, 1, calendar)
  const length = lengthOf(selectedMonth)
  const cells = [
    ...run(prev, lengthOf(prev) - leading + 1, leading),
    ...run(selectedMonth, 1, length),
    ...run(next, 1, modulo(-(leading + length), weekdays.length)),
  ]
  return { selectedMonth, cells, prev, next }
}

/** Enough rows for each month of each year, so that the grid can keep one height. */
export const mostWeeksOfMonth = perCalendar(calendar => {
  const { months, weekdays, settings } = calendar
  const lengths = months.map(month =>
    Math.max(
      month.days_in_leap_month ?? 0,
      baseMonthLength(month, calendar) + leapDaysOfMonth(month, calendar).length,
    ),
  )
  const leading = settings?.weekdays_reset_each_month
    ? weekdayIndex(1, months[0]!.id, 1, calendar)
    : weekdays.length - 1
  return Math.ceil((leading + Math.max(...lengths)) / weekdays.length)
})
