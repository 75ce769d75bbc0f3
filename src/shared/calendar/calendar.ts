import type {
  daysTable,
  erasTable,
  intercalaryDaysTable,
  monthLeapDaysTable,
  monthsTable,
  moonsTable,
  seasonsTable,
  timeSystemSettingsTable,
  weekdaysTable,
} from '../db/schemas/calendar'

export type Era = Readonly<typeof erasTable.$inferSelect>
export type Month = Readonly<typeof monthsTable.$inferSelect>
export type MonthLeapDay = Readonly<typeof monthLeapDaysTable.$inferSelect>
export type Weekday = Readonly<typeof weekdaysTable.$inferSelect>
export type Moon = Readonly<typeof moonsTable.$inferSelect>
export type Season = Readonly<typeof seasonsTable.$inferSelect>
/** A day outside every month. The interface calls it a special day. */
export type IntercalaryDay = Readonly<typeof intercalaryDaysTable.$inferSelect>
/** A named day on a regular date, such as a holiday. */
export type CustomDay = Readonly<typeof daysTable.$inferSelect>
export type TimeSystemSettings = Readonly<typeof timeSystemSettingsTable.$inferSelect>

/** What date arithmetic and formatting need. Derived values are cached by its identity. */
export type Calendar = {
  /** In calendar order. A month's `number` only names it in stored dates. */
  readonly months: readonly Month[]
  /** In week order. */
  readonly weekdays: readonly Weekday[]
  readonly eras: readonly Era[]
  readonly monthLeapDays: readonly MonthLeapDay[]
  readonly intercalaryDays: readonly IntercalaryDay[]
  readonly settings: TimeSystemSettings | null
}

/** A date known to the year, the month or the day. `year` is absolute, `month` a month's number. */
export type DatePoint = {
  readonly year: number
  readonly month: number | null
  readonly day: number | null
}

/** A date together with the era that it was picked in. */
export type WorldDate = Pick<DatePoint, 'year'> &
  Partial<DatePoint> & { readonly eraId?: number | null }

/** Far enough for the age of the universe, near enough for day counts to stay exact integers. */
export const MAX_WORLD_YEAR = 99_999_999_999
export const MAX_DAYS_IN_MONTH = 1000

export const sortMonthsInCalendarOrder = (months: readonly Month[]): Month[] =>
  months.toSorted((a, b) => (a.position ?? -1) - (b.position ?? -1) || a.number - b.number)

export const createCalendar = (parts: Partial<Calendar> = {}): Calendar => ({
  months: sortMonthsInCalendarOrder(parts.months ?? []),
  weekdays: (parts.weekdays ?? []).toSorted((a, b) => a.position - b.position),
  eras: parts.eras ?? [],
  monthLeapDays: parts.monthLeapDays ?? [],
  intercalaryDays: parts.intercalaryDays ?? [],
  settings: parts.settings ?? null,
})

/** Wraps `derive` so that it runs once per calendar object. */
export function perCalendar<Value extends object | number>(derive: (calendar: Calendar) => Value) {
  const cache = new WeakMap<Calendar, Value>()
  return (calendar: Calendar): Value => {
    const value = cache.get(calendar) ?? derive(calendar)
    cache.set(calendar, value)
    return value
  }
}
