import type { Calendar, DatePoint } from '@shared/calendar/calendar'
import { compareDates } from '@shared/calendar/date-check'
import { findMonthByNumber } from '@shared/calendar/months'

/** Whether a date lies wholly before the settings' earliest date or after their latest. */
export function isDateOutsideBounds(date: DatePoint, calendar: Calendar): boolean {
  const sideOf = (bound: 'earliest' | 'latest') => {
    const year = calendar.settings?.[`${bound}_date_year`] ?? null
    if (year === null) return 0
    // Both are compared at the coarser precision; a deleted month bounds nothing.
    const month = findMonthByNumber(calendar.months, calendar.settings?.[`${bound}_date_month`])
    const day = calendar.settings?.[`${bound}_date_day`] ?? null
    if (!month || date.month === null) return date.year - year
    const isToTheDay = day !== null && date.day !== null
    return compareDates(
      date,
      { year, month: month.number, day: isToTheDay ? day : date.day },
      calendar,
    )
  }
  return sideOf('earliest') < 0 || sideOf('latest') > 0
}
