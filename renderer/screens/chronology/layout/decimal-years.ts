import type { Calendar, DatePoint } from '@shared/calendar/calendar'
import type { FullDate } from '@shared/calendar/day-count'
import { daysInYear, monthSpans } from '@shared/calendar/months'
import { clamp } from '@shared/utils/clamp'

/** Special days take room on the axis like any other day. A deleted month counts as the first. */
export function decimalYearOfDate({ year, month, day }: DatePoint, calendar: Calendar): number {
  const daysIntoMonth = Math.max(0, (day ?? 1) - 1)
  if (calendar.months.length === 0)
    return year + Math.max(0, (month ?? 1) - 1) / 12 + daysIntoMonth / 365
  if (month === null) return year
  const spans = monthSpans(year, calendar)
  const span = spans.find(each => each.month.number === month) ?? spans[0]!
  return year + (span.start + daysIntoMonth) / Math.max(1, daysInYear(year, calendar))
}

/** The day that holds a position. A special day can't be dated, so it gives the day before it. */
export function worldDateOfDecimalYear(value: number, calendar: Calendar): FullDate {
  const year = Math.floor(value)
  const fraction = value - year
  if (calendar.months.length === 0)
    return { year, month: clamp(Math.floor(fraction * 12) + 1, 1, 12), day: 1 }
  // The small addition keeps the exact start of a day from being rounded into the day before.
  const dayOfYear = Math.floor(fraction * daysInYear(year, calendar) + 1e-3)
  const spans = monthSpans(year, calendar)
  const span = spans.findLast(each => each.length > 0 && each.start <= dayOfYear) ?? spans[0]!
  const day = Math.max(1, Math.min(dayOfYear - span.start + 1, span.length))
  return { year, month: span.month.number, day }
}
