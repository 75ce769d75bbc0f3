/*
 * Checks the day arithmetic of calendars: which years gain leap days, how long months then are,
 * how many days lie between two years, and on which weekday a date falls. Two tests draw calendars
 * from seeded integers and hold the results against a plain sum or the inverse function, so they
 * need no written-out expected values. The draws come from one running sequence, so adding or
 * reordering a draw changes the calendars that follow it.
 */
import { describe, expect, it } from 'vitest'
import { type Calendar, createCalendar, MAX_WORLD_YEAR } from './calendar'
import { dateOfDayCount, daysBetweenYears, daysSinceEpoch } from './day-count'
import { leapDayApplies, toLeapDayRules } from './leap-day-rules'
import { daysInMonth, daysInYear, leapDayPositionsInMonth } from './months'
import { earthCalendar, leapDay, month, settings, specialDay } from './testing/calendars'
import { type Between, seededIntegers } from './testing/seeded-integers'
import { weekdayOfWorldDate } from './weekdays'

function randomCalendar(between: Between): Calendar {
  const times = <Item>(count: number, make: (index: number) => Item) =>
    Array.from({ length: count }, (_, index) => make(index))
  // Numbers run 1, 3, 5 and so on, so a month's number is not its index plus one, and 2 names no
  // month. A null length makes the month take the mean of all months.
  const months = times(between(1, 14), index =>
    month(index * 2 + 1, between(0, 9) ? between(1, 60) : null, {
      position: between(1, 20),
      days_in_leap_month: between(0, 2) ? null : between(1, 70),
    }),
  )
  const anyMonth = () => months[between(0, months.length - 1)]!.number
  const rule = () => ({ cycle: between(1, 30), action: between(0, 2) ? 'add' : 'skip' }) as const
  // Special days placed after month 2 follow a month that is not there: they lengthen the year but
  // lie after the last month span. A leap day drawn with no rules never applies.
  return createCalendar({
    months,
    monthLeapDays: times(between(0, 4), () => leapDay(anyMonth(), times(between(0, 4), rule))),
    intercalaryDays: times(between(0, 5), () =>
      specialDay([null, 2, anyMonth()][between(0, 2)] ?? null, between(0, 1)),
    ),
    settings: settings({ epoch_year: between(-50, 50), year_zero_exists: between(0, 1) }),
  })
}

describe('leap years', () => {
  it('lets the largest dividing cycle decide, and the first of equal ones', () => {
    const { rules } = earthCalendar().monthLeapDays[0]!
    const years = [2000, 2024, -4, 0, 1900, 2023]
    // The remainder of -4 by 4 is -0, which still equals 0 under ===. Any cycle divides year 0, so
    // there the largest one decides.
    expect(years.filter(year => leapDayApplies(rules, year))).toEqual([2000, 2024, -4, 0])
    // Sorting keeps the order of equal cycles, so "skip" wins although the second rule, having no
    // action, reads as "add".
    expect(leapDayApplies([{ cycle: 4, action: 'skip' }, { cycle: 4 }], 8)).toBe(false)
  })

  it('reads stored rules of any shape', () => {
    expect(toLeapDayRules('4')).toEqual([])
    // A cycle of '0' and a missing one both become 4, and only the exact text 'skip' skips.
    expect(toLeapDayRules([{ cycle: '0' }, { cycle: 3, action: 'SKIP' }, null])).toEqual(
      [4, 3, 4].map(cycle => ({ cycle, action: 'add' })),
    )
  })

  it('adds each leap day to its month unless the month has a leap length', () => {
    const rules = [{ cycle: 2, action: 'add' }] as const
    const months = [month(1, 28), month(2, 28, { days_in_leap_month: 33 })]
    const monthLeapDays = [1, 2].flatMap(number => [
      leapDay(number, rules),
      leapDay(number, rules, 10),
    ])
    const calendar = createCalendar({ months, monthLeapDays })
    // In year 2 both leap days of each month apply: the first month grows to 28 + 2 = 30, while
    // the second takes its leap length of 33 and adds nothing to it.
    expect(months.map(each => daysInMonth(2, each, calendar))).toEqual([30, 33])
    expect(months.map(each => daysInMonth(3, each, calendar))).toEqual([28, 28])
    // The leap day without a position sorts last and is capped at the month's end, 28 + 1 + 1 =
    // 30.
    expect(leapDayPositionsInMonth(2, months[0]!, calendar)).toEqual([10, 30])
  })
})

describe('day counts', () => {
  it('equals the year-by-year sum in random calendars', () => {
    const between = seededIntegers(1)
    for (let round = 0; round < 200; round++) {
      const calendar = randomCalendar(between)
      // One draw in four reaches far years. The sum below stays cheap there because the span is at
      // most 200 years.
      const from = between(0, 3) ? between(-200, 50) : between(-1e10, 1e10)
      const to = from + between(0, 200)
      let sum = 0
      for (let year = from; year < to; year++) {
        // Without a year zero, year 0 has no days, so the years 0 and 1 start on the same day.
        if (year !== 0 || calendar.settings?.year_zero_exists) sum += daysInYear(year, calendar)
      }
      expect(daysBetweenYears(to, from, calendar)).toBe(sum)
    }
  })

  it('turns a date into days and back in random calendars', () => {
    const between = seededIntegers(2)
    for (let round = 0; round < 2000; round++) {
      const calendar = randomCalendar(between)
      // Half the draws stay next to year 0, where the sign changes and the year may not exist; the
      // others use the whole range of the binary search.
      const drawn = between(0, 1) ? between(-3, 3) : between(-MAX_WORLD_YEAR, MAX_WORLD_YEAR)
      const year = drawn || (calendar.settings?.year_zero_exists ? 0 : 1)
      const picked = calendar.months[between(0, calendar.months.length - 1)]!
      const day = between(1, daysInMonth(year, picked, calendar))
      // The count takes the month's id, but the date that comes back holds its number.
      const count = daysSinceEpoch(year, picked.id, day, calendar)
      expect(dateOfDayCount(count, calendar)).toEqual({ year, month: picked.number, day })
    }
  })

  // The extra brackets make each list of cycles a single argument. The cycles of the first list
  // repeat together only after 7,607,600 years, so year 20,000,000 lies beyond two full rounds. In
  // the second, 2.5 divides every fifth year and infinity none of those tested.
  it.each([[[4, 100, 400, 7, 11, 13, 19]], [[2.5, -3, Number.POSITIVE_INFINITY]]])(
    'counts far years under the cycles %j',
    cycles => {
      const rules = cycles.map(cycle => ({ cycle, action: 'add' }) as const)
      const calendar = earthCalendar({ monthLeapDays: [leapDay(2, rules)] })
      for (let year = 20_000_000; year < 20_000_050; year++) {
        expect(daysBetweenYears(year + 1, year, calendar)).toBe(daysInYear(year, calendar))
      }
    },
  )
})

describe('weekdays', () => {
  it('goes on from 1 BC to 1 AD without a gap', () => {
    // The last day of year -1 is day -1 and the first day of year 1 is day 0. A year zero between
    // them would shift the first weekday.
    const days = [-1, 1].map(year =>
      weekdayOfWorldDate(year, year < 0 ? 112 : 101, year < 0 ? 31 : 1, earthCalendar()),
    )
    expect(days.map(day => day?.name)).toEqual(['Day 7', 'Day 1'])
  })

  // The epoch weekday counts from 1, and 0 reads like 1: 31 days after Day 1 comes Day 4. With
  // epoch year 2, the last day of year 1 is the day before the epoch. With the monthly reset, day
  // 8 repeats the weekday of day 1.
  it.each([
    [{}, 101, 1, 'Day 1'],
    [{ epoch_weekday: 3 }, 101, 1, 'Day 3'],
    [{ epoch_weekday: 0 }, 102, 1, 'Day 4'],
    [{ epoch_year: 2 }, 112, 31, 'Day 7'],
    [{ epoch_weekday: 3, weekdays_reset_each_month: 1 }, 105, 8, 'Day 3'],
  ])('with %j, month %i day %i of year 1 is %s', (fields, monthId, day, name) => {
    const calendar = earthCalendar({ settings: settings(fields) })
    expect(weekdayOfWorldDate(1, monthId, day, calendar)?.name).toBe(name)
  })
})
