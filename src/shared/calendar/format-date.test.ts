/*
 * Checks the four written styles of a date: without an era, within one, and where the date or its
 * month is incomplete. The expected objects name only the styles that matter to a case, as the
 * match ignores the others.
 */
import { expect, it } from 'vitest'
import { ordinalDay } from './date-labels'
import { formatWorldDate } from './format-date'
import { earthCalendar, era, settings } from './testing/calendars'

const march5 = { year: 1200, month: 3, day: 5 }

// A date with only a year gets no weekday even when weekdays are shown, and its ISO form fills in
// month and day 1. Month 13 does not exist in this calendar, so the medium and long styles fall
// back to the short one.
it.each([
  [
    march5,
    {},
    { short: '05/03/1200', medium: '05 Mar 1200', long: '5th March 1200', iso: '1200-03-05' },
  ],
  [
    march5,
    { date_format: 'MDY', use_leading_zeros: 0 },
    { short: '3/5/1200', medium: 'Mar 5, 1200' },
  ],
  [{ year: -42 }, { show_weekday: 1 }, { short: '-42', long: '-42', iso: '-0042-01-01' }],
  [{ ...march5, month: 4 }, {}, { medium: '05 Month 4 1200' }],
  [{ ...march5, month: 13 }, {}, { medium: '05/13/1200', long: '05/13/1200', iso: '1200-13-05' }],
] as const)('formats case %#', (date, fields, texts) => {
  expect(formatWorldDate(date, earthCalendar({ settings: settings(fields) }))).toMatchObject(texts)
})

// The era from 1001 makes 1200 read as 200. With the era hidden the absolute year returns. A long
// template places the era itself, while the weekday is put in front of it.
it.each([
  [{}, { short: '05/03/200 NE', iso: '1200-03-05' }],
  [{ era_display: 'prefix', year_display: 'short' }, { medium: 'NE 05 Mar 00' }],
  [{ era_display: 'none', day_display: 'ordinal' }, { medium: '5th Mar 1200' }],
  [
    { long_date_format: '{day} of {month}, {era} {year}', show_weekday: 1 },
    { long: 'Day 7, 5th of March, NE 200' },
  ],
] as const)('formats a date in an era with %j', (fields, texts) => {
  const eras = [era(1001, { abbreviation: 'NE' })]
  expect(
    formatWorldDate(march5, earthCalendar({ eras, settings: settings(fields) })),
  ).toMatchObject(texts)
})

it('gives days their English suffix', () => {
  expect([1, 2, 3, 4, 11, 12, 21, 113].map(ordinalDay).join(' ')).toBe(
    '1st 2nd 3rd 4th 11th 12th 21st 113th',
  )
})
