/*
 * Checks sample times for missing settings, a custom separator, seconds, the 12-hour form and days
 * of unusual length, including an odd number of hours and three-digit minutes.
 */
import { expect, it } from 'vitest'
import { formatSampleTime } from './sample-time'

it.each([
  [null, '14:30'],
  [{ time_separator: '.', show_seconds: 1 }, '14.30.00'],
  [{ time_format: '12h' }, '2:30 PM'],
  [
    { hours_per_day: 10, minutes_per_hour: 100, seconds_per_minute: 100, show_seconds: 1 },
    '06:04:17',
  ],
  [{ hours_per_day: 31, time_format: '12h' }, '2:43 PM'],
  [{ hours_per_day: 1, minutes_per_hour: 1000 }, '00:604'],
] as const)('with %j the clock shows %s', (settings, text) => {
  expect(formatSampleTime(settings)).toBe(text)
})
