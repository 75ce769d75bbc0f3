import type { Calendar, DatePoint } from './calendar'
import { datableCalendar } from './datable-calendar'
import { daysInMonth, findMonthByNumber, monthIndexByNumber } from './months'

/** The part of a date that the calendar does not have, or null when it has the date. */
export function findInvalidDatePart(date: DatePoint, project: Calendar): 'month' | 'day' | null {
  if (date.month === null) return null
  const calendar = datableCalendar(project)
  const month = findMonthByNumber(calendar.months, date.month)
  if (!month) return 'month'
  if (date.day === null) return null
  return date.day >= 1 && date.day <= daysInMonth(date.year, month, calendar) ? null : 'day'
}

/** Negative when `a` is earlier. Months compare by calendar order; missing parts come first. */
export function compareDates(a: DatePoint, b: DatePoint, project: Calendar): number {
  const { months } = datableCalendar(project)
  return (
    a.year - b.year ||
    monthIndexByNumber(months, a.month) - monthIndexByNumber(months, b.month) ||
    (a.day ?? 0) - (b.day ?? 0)
  )
}
