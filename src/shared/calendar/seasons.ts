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

/** A season whose end comes before its start runs over the turn of the year. */
export function seasonContains(season: Season, month: number, day: number, calendar: Calendar) {
  const start = { year: 0, month: season.start_month, day: season.start_day }
  const end = { year: 0, month: season.end_month, day: season.end_day }
  if (![start, end].every(point => point.day && findMonthByNumber(calendar.months, point.month))) {
    return false
  }
  const date = { year: 0, month, day }
  const hasStarted = compareDates(start, date, calendar) <= 0
  const hasNotEnded = compareDates(date, end, calendar) <= 0
  return compareDates(start, end, calendar) <= 0
    ? hasStarted && hasNotEnded
    : hasStarted || hasNotEnded
}
