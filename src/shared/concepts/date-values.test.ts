/*
 * Checks how formatDateRange writes dates in calendars with eras. Each row is written twice: in
 * medium style as the end of a range, and in long style alone. The era shown follows from the
 * year, even where the date carries the id of another era.
 */
import { expect, it } from 'vitest'
import { shiftedPoint } from '../calendar/shift-date'
import { earthCalendar, era } from '../calendar/testing/calendars'
import { formatDateRange } from './date-values'

/** The count starts again with the second king. An era's id is its first year. */
const kings = earthCalendar({
  eras: [
    era(-1, { abbreviation: 'BK' }),
    era(1, { abbreviation: 'FK' }),
    era(1450, { abbreviation: 'SK' }),
  ],
})
/**
 * The ids differ from the first years, and the row that uses this calendar has no era id, so only
 * the year can lead to BC.
 */
const afterAnotherPreset = earthCalendar({
  eras: [era(-2, { starts_at_year: -1, abbreviation: 'BC' }), era(2, { starts_at_year: 1 })],
})
const withoutEras = earthCalendar()

const date = (
  year: number,
  month: number | null = null,
  day: number | null = null,
  eraId: number | null = null,
) => ({ year, month, day, eraId })

/** It keeps the era of the date that it counts from. */
const seventySevenYearsAfter = (from: ReturnType<typeof date>) => {
  // Without a year 0, 77 years after -63 is 15, not 14. The date keeps era id -1 and must still
  // read FK.
  const shift = { direction: 'after', duration: { years: 77 } } as const
  return { ...shiftedPoint(from, shift, kings)!, eraId: from.eraId }
}

// Years count from the first year of their era: 1455 - 1450 + 1 = 6 SK.
it.each([
  ['a day', kings, date(1455, 3, 5, 1450), '05 Mar 6 SK', '5th March 6 SK'],
  ['a month', kings, date(1455, 3, null, 1450), 'March 6 SK', 'March 6 SK'],
  ['a year', kings, date(1455, null, null, 1450), '6 SK', '6 SK'],
  ['a day before the epoch', kings, date(-44, 3, 15, -1), '15 Mar 44 BK', '15th March 44 BK'],
  [
    'a relative date',
    kings,
    seventySevenYearsAfter(date(-63, 3, 9, -1)),
    '09 Mar 15 FK',
    '9th March 15 FK',
  ],
  [
    'a month beyond its own era',
    kings,
    date(1449, 3, null, 1450),
    'March 1449 FK',
    'March 1449 FK',
  ],
  ['a date whose era is gone', kings, date(-44, 3, 15, 99), '15 Mar 44 BK', '15th March 44 BK'],
  ['another preset', afterAnotherPreset, date(-44, 3, 15), '15 Mar 44 BC', '15th March 44 BC'],
  ['a year outside all eras', withoutEras, date(-44, 3, null, -1), 'March -44', 'March -44'],
  ['a month that is gone', kings, date(1455, 14, 5, 1450), '05/14/6 SK', '05/14/6 SK'],
])('writes %s in the era that holds its year', (_, calendar, point, medium, long) => {
  // The start must differ from every point in the table, because a range whose ends are the same
  // day is written as one date and has no second part.
  const range = { start: date(1, 3, 1, 1), end: point }
  expect(formatDateRange(range, calendar)?.split(' → ')[1]).toBe(medium)
  expect(formatDateRange({ start: point, end: null }, calendar, 'long')).toBe(long)
})
