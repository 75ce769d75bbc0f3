import { type Calendar, MAX_WORLD_YEAR } from './calendar'
import { daysBeforeMonth, daysInYear, monthIndexById, monthSpans } from './months'
import { yearLengthTerms } from './year-length-terms'

export type FullDate = { readonly year: number; readonly month: number; readonly day: number }

const epochYear = (calendar: Calendar) => calendar.settings?.epoch_year ?? 1

/** The signed days from the start of year 1 to the start of `year`. */
function daysBeforeYear(year: number, calendar: Calendar): number {
  const years = year > 0 ? year - 1 : -year
  let days = 0
  for (const [period, weight] of yearLengthTerms(calendar)) {
    days += weight * Math.floor(years / period)
  }
  if (year > 0) return days
  return -days - (calendar.settings?.year_zero_exists ? daysInYear(0, calendar) : 0)
}

/** The signed days from the first day of `fromYear` to the first day of `year`. */
export const daysBetweenYears = (year: number, fromYear: number, calendar: Calendar): number =>
  daysBeforeYear(year, calendar) - daysBeforeYear(fromYear, calendar)

/** The first day of the epoch year is day 0. Special days count as days. */
export const daysSinceEpoch = (year: number, monthId: number, day: number, calendar: Calendar) =>
  daysBetweenYears(year, epochYear(calendar), calendar) +
  daysBeforeMonth(year, monthIndexById(calendar.months, monthId), calendar) +
  (day - 1)

/** The inverse of `daysSinceEpoch`. Null for a special day and beyond the possible years. */
export function dateOfDayCount(count: number, calendar: Calendar): FullDate | null {
  const target = count + daysBeforeYear(epochYear(calendar), calendar)
  let year = -MAX_WORLD_YEAR
  for (let last = MAX_WORLD_YEAR; year < last; ) {
    const middle = Math.ceil((year + last) / 2)
    if (daysBeforeYear(middle, calendar) <= target) year = middle
    else last = middle - 1
  }
  const dayOfYear = target - daysBeforeYear(year, calendar)
  const span = monthSpans(year, calendar).find(
    ({ start, length }) => start <= dayOfYear && dayOfYear < start + length,
  )
  // `+ 0` turns the -0 of Math.ceil into 0.
  return span ? { year: year + 0, month: span.month.number, day: dayOfYear - span.start + 1 } : null
}
