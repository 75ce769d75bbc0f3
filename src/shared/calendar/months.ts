import {
  type Calendar,
  type IntercalaryDay,
  type Month,
  type MonthLeapDay,
  perCalendar,
} from './calendar'
import { leapDayApplies } from './leap-day-rules'

export const DEFAULT_MONTH_LENGTH = 30

export const findMonthByNumber = (months: readonly Month[], number: number | null | undefined) =>
  months.find(month => month.number === number)

export const monthIndexById = (months: readonly Month[], id: number | null | undefined) =>
  months.findIndex(month => month.id === id)

export const monthIndexByNumber = (months: readonly Month[], number: number | null | undefined) =>
  months.findIndex(month => month.number === number)

/** The length of a month that has none of its own: the mean of all months. */
export const fallbackMonthLength = perCalendar(({ months }) => {
  if (months.length === 0) return DEFAULT_MONTH_LENGTH
  const total = months.reduce(
    (sum, month) => sum + (month.days_in_month ?? DEFAULT_MONTH_LENGTH),
    0,
  )
  return Math.round(total / months.length)
})

export const baseMonthLength = (month: Month, calendar: Calendar): number =>
  month.days_in_month ?? fallbackMonthLength(calendar)

export const leapDaysOfMonth = (month: Month, calendar: Calendar): MonthLeapDay[] =>
  calendar.monthLeapDays.filter(leapDay => leapDay.month_id === month.id)

const leapDaysInYear = (year: number, month: Month, calendar: Calendar) =>
  leapDaysOfMonth(month, calendar).filter(leapDay => leapDayApplies(leapDay.rules, year))

export function daysInMonth(year: number, month: Month, calendar: Calendar): number {
  const extras = leapDaysInYear(year, month, calendar).length
  if (extras > 0 && month.days_in_leap_month !== null) return month.days_in_leap_month
  return baseMonthLength(month, calendar) + extras
}

/** A year is a leap year when any month gains a leap day in it. */
export const isLeapYear = (year: number, calendar: Calendar): boolean =>
  calendar.monthLeapDays.some(leapDay => leapDayApplies(leapDay.rules, year))

export function intercalaryDaysOfYear(year: number, calendar: Calendar): readonly IntercalaryDay[] {
  const days = calendar.intercalaryDays
  const hasAll = !days.some(day => day.is_leap_day) || isLeapYear(year, calendar)
  return hasAll ? days : days.filter(day => !day.is_leap_day)
}

export const daysInMonthsOfYear = (year: number, calendar: Calendar): number =>
  calendar.months.reduce((sum, month) => sum + daysInMonth(year, month, calendar), 0)

export const daysInYear = (year: number, calendar: Calendar): number =>
  daysInMonthsOfYear(year, calendar) + intercalaryDaysOfYear(year, calendar).length

/** Where a month lies in one year: `start` counts the days before it, special days included. */
export type MonthSpan = { readonly month: Month; readonly start: number; readonly length: number }

/** Special days that follow a deleted month come after the last span. */
export function monthSpans(year: number, calendar: Calendar): MonthSpan[] {
  const specialDays = intercalaryDaysOfYear(year, calendar)
  const countAfter = (number: number | null) =>
    specialDays.filter(day => day.position_after_month === number).length
  let next = countAfter(null)
  return calendar.months.map(month => {
    const span = { month, start: next, length: daysInMonth(year, month, calendar) }
    next += span.length + countAfter(month.number)
    return span
  })
}

export const daysBeforeMonth = (year: number, monthIndex: number, calendar: Calendar): number =>
  monthSpans(year, calendar)[monthIndex]?.start ?? 0

/** The days of the month that are leap days in this year, in order. */
export function leapDayPositionsInMonth(year: number, month: Month, calendar: Calendar): number[] {
  const base = baseMonthLength(month, calendar)
  return leapDaysInYear(year, month, calendar)
    .map(({ position }) => (position && position > 0 ? position : Number.MAX_SAFE_INTEGER))
    .sort((a, b) => a - b)
    .map((position, index) => Math.min(position, base + index + 1))
}
