import type { Calendar, Season } from './calendar'
import { compareDates } from './date-check'
import { findMonthByNumber } from './months'

export type SeasonMarkers = { readonly starts: Season[]; readonly ends: Season[] }

export const dayKey = (monthId: number, day: number) => `${monthId}-${day}`

/** The seasons that start or end on a day, by `dayKey`. Seasons name months by number, cells by id. */
export function computeSeasonMarkers(
  seasons: readonly Season[],
  { months }: Calendar,
): ReadonlyMap<string, SeasonMarkers> {
  const markers = new Map<string, SeasonMarkers>()
  const at = (number: number | null, day: number | null) => {
    const month = findMonthByNumber(months, number)
    if (!month || day === null) return undefined
    const key = dayKey(month.id, day)
    if (!markers.has(key)) markers.set(key, { starts: [], ends: [] })
    return markers.get(key)
  }
  for (const season of seasons.toSorted((a, b) => a.position - b.position)) {
    at(season.start_month, season.start_day)?.starts.push(season)
    at(season.end_month, season.end_day)?.ends.push(season)
  }
  return markers
}

/** A day of every year; `month` is a month's number. */
export type SeasonDay = { readonly month: number; readonly day: number }
export type SeasonRange = { readonly start: SeasonDay; readonly end: SeasonDay }

type StoredRange = Pick<Season, 'start_month' | 'start_day' | 'end_month' | 'end_day'>

/** Null unless both ends are set and their months still exist. */
export function seasonRange(season: StoredRange, { months }: Calendar): SeasonRange | null {
  const dayAt = (number: number | null, day: number | null) => {
    const month = findMonthByNumber(months, number)
    return month && day !== null ? { month: month.number, day } : null
  }
  const start = dayAt(season.start_month, season.start_day)
  const end = dayAt(season.end_month, season.end_day)
  return start && end && { start, end }
}

const isLater = (a: SeasonDay, b: SeasonDay, calendar: Calendar) =>
  compareDates({ year: 0, ...a }, { year: 0, ...b }, calendar) > 0

/** A range whose end comes before its start runs over the turn of the year. */
export const rangeWraps = ({ start, end }: SeasonRange, calendar: Calendar) =>
  isLater(start, end, calendar)

export function rangeContains(range: SeasonRange, day: SeasonDay, calendar: Calendar): boolean {
  const hasStarted = !isLater(range.start, day, calendar)
  const hasNotEnded = !isLater(day, range.end, calendar)
  return rangeWraps(range, calendar) ? hasStarted || hasNotEnded : hasStarted && hasNotEnded
}

export function seasonContains(season: Season, month: number, day: number, calendar: Calendar) {
  const range = seasonRange(season, calendar)
  return range !== null && rangeContains(range, { month, day }, calendar)
}
