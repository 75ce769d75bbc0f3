/*
 * Checks which stored settings count as a preset, and how presets turn into sample rows, patterns
 * and descriptions.
 */
import { era, month, settings } from '@shared/calendar/testing/calendars'
import { expect, it } from 'vitest'
import {
  DATE_FORMAT_PRESETS,
  describeDateFormatPreset,
  matchDateFormatPreset,
  previewOf,
  sampleRows,
} from './date-format-presets'

it.each([
  [null, 'era-dmy-slash-suffix'],
  [settings({ month_display: 'name', use_leading_zeros: 0 }), 'era-dmy-slash-suffix'],
  [settings({ show_weekday: 1 }), undefined],
  [settings({ date_separator: ' ' }), undefined],
])('recognizes the settings %j as %s', (stored, id) => {
  expect(matchDateFormatPreset(stored)?.id).toBe(id)
})

it('previews a preset in every style, and as a pattern where there are no months', () => {
  const { format } = DATE_FORMAT_PRESETS.at(-1)!
  // The era counts from 1001, so the year 1452 is its 452nd: 1452 - 1001 + 1 = 452. The rows
  // expected below rest on that, except the ISO one, which keeps 1452.
  const sample = {
    year: 1452,
    month: month(3, 31, { name: 'March' }),
    day: 15,
    era: era(1001, { abbreviation: 'NE' }),
  }
  expect(sampleRows(format, sample).map(row => row.value)).toEqual([
    'NE 03:15:452',
    'NE 03:15:452',
    'NE Mar 15, 452',
    'Weekday, NE March 15th, 452',
    '1452-03-15',
  ])
  // The first preset shows no era, so the same sample keeps its calendar year.
  const plain = DATE_FORMAT_PRESETS[0]!
  expect(previewOf(plain.format, sample)).toBe('15/03/1452')
  // Where eras continue the years, the era label stays but the year is not recounted.
  const years = settings({ eras_continue_years: 1 })
  expect(previewOf(format, { ...sample, years })).toBe('NE 03:15:1452')
  expect(previewOf(format, { year: 1452, day: 15 })).toBe('CE MM:DD:YYYY')
  expect(describeDateFormatPreset(format)).toBe('Month-Day-Year - colon - era prefix')
})
