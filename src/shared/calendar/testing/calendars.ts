/*
 * Builds calendars for tests out of partial records. The casts let a record omit fields, which
 * then read as undefined without a type error. Leap days find their month through the id rule of
 * `month`, so the two builders must change together.
 */
import type { LeapDayRule } from '../../db/schemas/calendar'
import {
  type Calendar,
  createCalendar,
  type Era,
  type IntercalaryDay,
  type Month,
  type MonthLeapDay,
  type TimeSystemSettings,
  type Weekday,
} from '../calendar'
import { DEFAULT_LEAP_DAY_RULES } from '../leap-day-rules'

/** Records with only the fields that arithmetic reads. A month's id is its number plus 100. */
export const month = (number: number, days: number | null, fields: Partial<Month> = {}) =>
  ({
    id: number + 100,
    number,
    position: number,
    name: `Month ${number}`,
    abbreviation: null,
    days_in_month: days,
    days_in_leap_month: null,
    ...fields,
  }) as Month

/**
 * A month whose id is overridden through `fields` is not found by this `month_id`.
 */
export const leapDay = (monthNumber: number, rules: readonly LeapDayRule[], position = 0) =>
  ({ month_id: monthNumber + 100, rules: [...rules], position }) as MonthLeapDay

export const specialDay = (position_after_month: number | null, is_leap_day = 0) =>
  ({ position_after_month, is_leap_day }) as IntercalaryDay

/**
 * Id, name and `is_backward` come from the argument even when `fields` replaces `starts_at_year`:
 * `era(-2, { starts_at_year: -1 })` keeps the id -2.
 */
export const era = (starts_at_year: number | null, fields: Partial<Era> = {}) =>
  ({
    id: starts_at_year ?? 0,
    name: `Era ${starts_at_year}`,
    abbreviation: null,
    is_backward: (starts_at_year ?? 0) < 0 ? 1 : 0,
    starts_at_year,
    start_date_year: null,
    end_year: null,
    color: null,
    ...fields,
  }) as Era

export const settings = (fields: Partial<TimeSystemSettings>) => fields as TimeSystemSettings

export const week = (length: number) =>
  Array.from({ length }, (_, index) => {
    const number = index + 1
    return { id: number, number, position: number, name: `Day ${number}` } as Weekday
  })

/**
 * Each entry of `parts` replaces a whole list. New months still meet the default leap day, which
 * points to id 102.
 */
export const earthCalendar = (parts: Partial<Calendar> = {}): Calendar =>
  createCalendar({
    months: [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31].map((days, index) =>
      month(index + 1, days, index === 2 ? { name: 'March' } : {}),
    ),
    monthLeapDays: [leapDay(2, DEFAULT_LEAP_DAY_RULES)],
    weekdays: week(7),
    ...parts,
  })
