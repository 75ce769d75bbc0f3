/*
 * Checks that shiftedPoint moves a date by calendar units without adding precision that nobody
 * asked for. The table runs on an Earth-like calendar; the later cases build calendars with a year
 * zero, with gaps in the month numbers or without months. There compareDates and
 * findInvalidDatePart must agree with the shift about the order and length of months.
 */
import { describe, expect, it } from 'vitest'
import { createCalendar } from './calendar'
import { compareDates, findInvalidDatePart } from './date-check'
import { type RelativeDuration, shiftedPoint } from './shift-date'
import { earthCalendar, month, settings, specialDay } from './testing/calendars'

/**
 * Missing entries become null, so toEqual also checks precision: `[1204, 3]` fails against a
 * result that has a day.
 */
const point = ([year, month, day]: readonly number[]) => ({
  year: year!,
  month: month ?? null,
  day: day ?? null,
})
const later = (duration: RelativeDuration) => ({ direction: 'after', duration }) as const
const earlier = (duration: RelativeDuration) => ({ direction: 'before', duration }) as const

describe('shiftedPoint', () => {
  // Months are applied and the day clamped before days are added: 31 January 2024 plus a month and
  // a day becomes 29 February, then 1 March.
  it.each([
    [[1204, 2], later({ months: 1 }), [1204, 3]],
    [[1204], later({ days: 10 }), [1204, 1, 11]],
    [[1204], later({ years: 2 }), [1206]],
    [[1204], later({ weeks: 1 }), [1204, 1, 8]],
    [[2023, 1, 31], later({ months: 1 }), [2023, 2, 28]],
    [[2024, 2, 29], later({ years: 1 }), [2025, 2, 28]],
    [[2024, 1, 31], later({ months: 1, days: 1 }), [2024, 3, 1]],
    [[2024, 3, 1], earlier({ days: 1 }), [2024, 2, 29]],
    [[5, 1, 1], earlier({ days: 1 }), [4, 12, 31]],
    [[1], earlier({ years: 1 }), [-1]],
    [[-63, 9], later({ years: 77 }), [15, 9]],
    [[1, 1, 3], earlier({ days: 10 }), [-1, 12, 24]],
    [[-1, 12], later({ months: 1 }), [1, 1]],
    [[-1, 1], earlier({ months: 1 }), [-2, 12]],
    [[1, 1, 1], later({ days: 146_097 * 10_000 }), [4_000_001, 1, 1]],
  ])('moves %j %j to %j', (from, shift, to) => {
    // The special days must leave every result as it is, since shifts do not count them.
    const calendar = earthCalendar({ intercalaryDays: [specialDay(1), specialDay(null)] })
    expect(shiftedPoint(point(from), shift, calendar)).toEqual(point(to))
  })

  it('counts year zero in a calendar that has one', () => {
    const calendar = earthCalendar({ settings: settings({ year_zero_exists: 1 }) })
    const shifts = [{ years: 1 }, { months: 1 }, { days: 1 }].map(earlier)
    expect(shifts.map(shift => shiftedPoint(point([1, 1, 1]), shift, calendar)?.year)).toEqual([
      0, 0, 0,
    ])
  })

  // Years and months stop at the year limit; the product for weeks is no longer a safe integer, so
  // addDays gives null.
  it.each(['years', 'months', 'weeks', 'days'])('refuses too many %s', unit => {
    const shift = later({ [unit]: Number.MAX_SAFE_INTEGER })
    expect(shiftedPoint(point([1, 1, 1]), shift, earthCalendar())).toBeNull()
  })

  it('follows the calendar order over gaps in the month numbers', () => {
    // Month 7 stands first by its position, so the order is 7, 1, 2. Its fifth day is its last,
    // and day 9 is clamped to 5 on reaching it.
    const calendar = createCalendar({
      months: [month(1, 10), month(2, 20), month(7, 5, { position: 0 })],
    })
    expect(shiftedPoint(point([1, 7, 5]), later({ days: 1 }), calendar)).toEqual(point([1, 1, 1]))
    expect(shiftedPoint(point([1, 2, 9]), later({ months: 1 }), calendar)).toEqual(point([2, 7, 5]))
    expect(compareDates(point([1, 7, 5]), point([1, 1, 1]), calendar)).toBeLessThan(0)
    const parts = [[1, 7, 5], [1, 7, 6], [1, 3], [1]].map(date =>
      findInvalidDatePart(point(date), calendar),
    )
    expect(parts).toEqual([null, 'day', 'month', null])
  })

  it('assumes equal months for a project without any', () => {
    const fields = { months_per_year: 3, days_per_month: 20.9, days_per_week: 10 }
    const calendar = createCalendar({ settings: settings(fields) })
    // A week has ten days here: 15 + 10 = 25, which is 5 past a month of 20, so the fraction of
    // 20.9 is dropped.
    expect(shiftedPoint(point([1, 3, 15]), later({ weeks: 1 }), calendar)).toEqual(point([2, 1, 5]))
    expect(findInvalidDatePart(point([1, 4]), calendar)).toBe('month')
    expect(findInvalidDatePart(point([1, 12, 30]), createCalendar())).toBeNull()
  })
})
