import type { SqliteConnection } from '@main/db/open-database'
import { matchesLeapDayRules, toLeapDayRules } from '@shared/calendar/leap-day-rules'
import { parseJson } from '@shared/utils/parse-json'

export type LegacySpan = Readonly<
  Record<'start_year' | 'start_month' | 'start_day' | 'duration_days', number | null>
>

type MonthRow = Readonly<{
  id: number
  number: number
  days_in_month: number | null
  days_in_leap_month: number | null
}>

/** A calendar as the old dates counted in it: months by their numbers, and no special days. */
export type LegacyCalendar = Readonly<{
  monthCount: number
  daysIn: (month: number, year: number) => number
}>

export function readLegacyCalendar(sqlite: SqliteConnection, projectId: number): LegacyCalendar {
  const readRules = sqlite
    .prepare<[number], string | null>('SELECT rules FROM month_leap_days WHERE month_id = ?')
    .pluck()
  const months = sqlite
    .prepare<[number], MonthRow>(
      'SELECT * FROM months WHERE project_id = ? ORDER BY coalesce(position, 0), id',
    )
    .all(projectId)
    .map(month => ({
      ...month,
      leapDays: readRules.all(month.id).map(rules => toLeapDayRules(parseJson(rules))),
    }))
  const daysPerMonth = sqlite
    .prepare<[number], number | null>(
      'SELECT days_per_month FROM time_system_settings WHERE project_id = ?',
    )
    .pluck()
    .get(projectId)
  const mean =
    months.reduce((total, month) => total + (month.days_in_month ?? 30), 0) / months.length
  const usualLength = Math.round(months.length > 0 ? mean : daysPerMonth || 365 / 12)
  return {
    monthCount: months.length || 12,
    daysIn: (number, year) => {
      const month = months.find(each => each.number === number)
      const leapDays = month?.leapDays.filter(rules => matchesLeapDayRules(year, rules)).length ?? 0
      return (
        (leapDays > 0 && month?.days_in_leap_month) ||
        (month?.days_in_month ?? usualLength) + leapDays
      )
    },
  }
}

/** The date `duration_days` after the start: one day ends on the next. */
export function endDate(date: LegacySpan, { monthCount, daysIn }: LegacyCalendar) {
  let remaining = date.duration_days ?? 0
  if (date.start_year === null || remaining <= 0)
    return { end_year: date.start_year, end_month: date.start_month, end_day: date.start_day }
  let [year, month, day] = [date.start_year, date.start_month ?? 1, date.start_day ?? 1]
  while (remaining > 0) {
    const length = daysIn(month, year)
    const step = Math.min(remaining, Math.max(1, length - day + 1))
    day += step
    remaining -= step
    if (day <= length) continue
    day = 1
    if (++month > monthCount) [month, year] = [1, year + 1]
  }
  return { end_year: year, end_month: month, end_day: day }
}
