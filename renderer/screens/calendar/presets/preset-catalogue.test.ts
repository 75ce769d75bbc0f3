/*
 * Checks the presets through the same payload that applies them, turned into a calendar in memory.
 * One test compares the Gregorian preset with the platform's `Date` on seeded random days; the
 * other pins the year lengths of the whole catalogue.
 */
import { createCalendar } from '@shared/calendar/calendar'
import { daysSinceEpoch } from '@shared/calendar/day-count'
import { daysInMonth, daysInYear } from '@shared/calendar/months'
import { toColumns } from '@shared/calendar/request-fields'
import { seededIntegers } from '@shared/calendar/testing/seeded-integers'
import { weekdayOfWorldDate } from '@shared/calendar/weekdays'
import { expect, it } from 'vitest'
import { type CalendarPreset, presetDaysPerYear, presetToApplyPayload } from './calendar-preset'
import { CALENDAR_PRESETS } from './preset-catalogue'
import { gregorian } from './real-world-presets'

const DAY_MS = 86_400_000

/** The calendar that applying the preset stores; a month's id is its index. */
function calendarOf(preset: CalendarPreset) {
  const {
    months,
    weekdays,
    monthLeapDays = [],
    intercalaryDays,
    settings,
  } = presetToApplyPayload(preset, 1)
  // The null comes before the spread, so a month that has its own leap length can replace it. Ids
  // are list indexes, which lets a leap day's `monthIndex` serve as its `monthId`.
  const rows = (entries: readonly object[]) =>
    entries.map((entry, id) => ({ id, days_in_leap_month: null, ...toColumns(entry) })) as never[]
  return createCalendar({
    months: rows(months),
    weekdays: rows(weekdays),
    monthLeapDays: rows(
      monthLeapDays
        .filter(day => months[day.monthIndex])
        .map(day => ({ ...day, monthId: day.monthIndex })),
    ),
    intercalaryDays: rows(intercalaryDays),
    settings: rows([settings])[0],
  })
}

/** `Date.UTC` would read the years up to 99 as 1900 to 1999. */
const utc = (year: number, monthIndex: number, day: number) =>
  new Date(new Date(0).setUTCFullYear(year, monthIndex, day))

it('the Gregorian preset agrees with Date on weekday, month length and day count', () => {
  const calendar = calendarOf(gregorian)
  const between = seededIntegers(1582)
  const weekdayName = new Intl.DateTimeFormat('en', { weekday: 'long', timeZone: 'UTC' })
  for (let round = 0; round < 5000; round++) {
    // One round in five takes a multiple of 100, where the century leap rules decide; purely
    // random years would seldom test them.
    const year = round % 5 ? between(1, 9999) : between(1, 99) * 100
    const month = calendar.months[between(0, 11)]!
    // Day 0 of the following month is the last day of this one, also for December, where index 12
    // rolls into the next year.
    const length = utc(year, month.id + 1, 0).getUTCDate()
    const day = between(1, length)
    const date = utc(year, month.id, day)
    expect([
      weekdayOfWorldDate(year, month.id, day, calendar)?.name,
      daysInMonth(year, month, calendar),
      daysSinceEpoch(year, month.id, day, calendar),
    ]).toEqual([
      weekdayName.format(date),
      length,
      (date.getTime() - utc(1, 0, 1).getTime()) / DAY_MS,
    ])
  }
})

// Year 60 is a multiple of 4 and of 30 but not of 100, so the Gregorian, pastoral and Hijri leap
// rules all apply. A preset added to the catalogue fails here until its lengths are listed.
it('gives every preset the length of its common year and of year 60', () => {
  const lengths = CALENDAR_PRESETS.map(preset => [
    preset.id,
    [presetDaysPerYear(preset), daysInYear(60, calendarOf(preset))],
  ])
  expect(Object.fromEntries(lengths)).toEqual({
    gregorian: [365, 366],
    pastoral: [365, 367],
    'french-republican': [365, 365],
    roman: [355, 355],
    hijri: [354, 355],
    feudal: [360, 360],
    martian: [1316, 1317],
    'simple-fantasy': [363, 363],
  })
})
