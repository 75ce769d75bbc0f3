import type { Calendar, DatePoint } from '../calendar/calendar'
import { formatWorldDate, type WorldDateStyle } from '../calendar/format-date'
import type { WorldDateRange } from './attribute-dates'

/** `month` is a month's number, as in stored dates. Without a year there is no date. */
export type DateValue = Omit<DatePoint, 'year'> & {
  readonly year: number | null
  readonly eraId?: number | null
}

export type PickedDate = DatePoint & { readonly eraId: number | null }

export type DateRangeValue = { readonly start: DateValue; readonly end: DateValue | null }

/** A day that comes every year. `month` is a month's id, as custom days store it. */
export type MonthDayValue = { readonly month: number | null; readonly day: number | null }

export const toDateRangeValue = (fields?: Partial<WorldDateRange> | null): DateRangeValue => {
  const endpoint = (side: 'start' | 'end') => ({
    year: fields?.[`${side}_year`] ?? null,
    month: fields?.[`${side}_month`] ?? null,
    day: fields?.[`${side}_day`] ?? null,
    eraId: fields?.[`${side}_era_id`] ?? null,
  })
  const end = endpoint('end')
  return { start: endpoint('start'), end: end.year === null ? null : end }
}

export const toDateRangeFields = ({ start, end }: DateRangeValue): WorldDateRange => ({
  start_year: start.year,
  start_month: start.month,
  start_day: start.day,
  start_era_id: start.eraId ?? null,
  end_year: end?.year ?? null,
  end_month: end?.month ?? null,
  end_day: end?.day ?? null,
  end_era_id: end?.eraId ?? null,
})

export const toPickedDate = (value: DateValue | null | undefined): PickedDate | null =>
  !value || value.year === null ? null : { ...value, year: value.year, eraId: value.eraId ?? null }

export const isSameDay = (a: DateValue, b: DateValue) =>
  a.year === b.year && a.month === b.month && a.day === b.day

/** One date, or "start → end". Null when the range has no date. */
export function formatDateRange(
  range: DateRangeValue,
  calendar: Calendar,
  style: WorldDateStyle = 'medium',
): string | null {
  const [start, end] = [toPickedDate(range.start), toPickedDate(range.end)]
  if (!start) return null
  const points = end && !isSameDay(start, end) ? [start, end] : [start]
  return points.map(point => formatWorldDate(point, calendar)[style]).join(' → ')
}
