/*
 * Finds the weekday of a date from a count of days, taken modulo the length of the week.
 */
import { modulo } from '../utils/modulo'
import type { Calendar, Weekday } from './calendar'
import { daysSinceEpoch } from './day-count'

/** The date's place in `calendar.weekdays`, which must not be empty. */
export function weekdayIndex(year: number, monthId: number, day: number, calendar: Calendar) {
  const { weekdays, settings } = calendar
  // A missing epoch weekday gives -1, which is raised to 0 below: the first weekday.
  const epochIndex = weekdays.findIndex(weekday => weekday.number === settings?.epoch_weekday)
  const days = settings?.weekdays_reset_each_month
    ? day - 1
    : daysSinceEpoch(year, monthId, day, calendar)
  return modulo(days + Math.max(0, epochIndex), weekdays.length)
}

export function weekdayOfWorldDate(
  year: number,
  monthId: number,
  day: number,
  calendar: Calendar,
): Weekday | undefined {
  // Guards the modulo by the number of weekdays against an empty week.
  if (calendar.weekdays.length === 0 || calendar.months.length === 0) return undefined
  return calendar.weekdays[weekdayIndex(year, monthId, day, calendar)]
}
