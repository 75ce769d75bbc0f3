/*
 * Checks how eras divide the years of a calendar and how years are numbered inside them. Ranges
 * come from the sorted anchors of neighboring eras, and the numbering then counts from an origin
 * that depends on the era's direction and the settings. Display and absolute years are tested as
 * inverses of each other.
 */
import { describe, expect, it } from 'vitest'
import { createCalendar } from './calendar'
import { shiftYear, toAbsoluteYear, toDisplayYear } from './era-years'
import { computeEraRanges, eraYearBounds, findEra } from './eras'
import { era, settings } from './testing/calendars'

describe('era ranges', () => {
  // The eras are listed out of order because the ranges must come back sorted by anchor.
  const calendar = createCalendar({ eras: [era(1001), era(-1), era(1), era(-500)] })

  it('ends each era where its neighbor begins', () => {
    expect(computeEraRanges(calendar).map(({ start, end }) => [start, end])).toEqual([
      [null, -500],
      [-499, -1],
      [1, 1000],
      [1001, null],
    ])
    // Year 0 belongs to no era here, since the calendar has no year zero and the backward era ends
    // at -1.
    expect([-900, -1, 0, 1000].map(year => findEra(year, calendar)?.id)).toEqual([
      -500,
      -1,
      undefined,
      1,
    ])
  })

  it('gives year zero to the last backward era and orders an explicit end', () => {
    const eras = [era(-1), era(50, { end_year: 20 })]
    const withZero = createCalendar({ eras, settings: settings({ year_zero_exists: 1 }) })
    expect(eras.map(each => eraYearBounds(each, withZero))).toEqual([
      { start: null, end: 0 },
      { start: 20, end: 50 },
    ])
  })
})

describe('years within an era', () => {
  // By default the era from 1001 has its origin at 1000, so 1005 reads 5; the backward one from
  // -500 has it at -499, so -504 reads 5 too. Starting on zero moves the origin to the anchor, and
  // continuing years puts it at 0.
  it.each([
    [1001, {}, 1005, 5],
    [-500, {}, -504, 5],
    [1001, { eras_start_on_zero_year: 1 }, 1001, 0],
    [-500, { eras_start_on_zero_year: 1 }, -504, 4],
    [1001, { eras_continue_years: 1 }, 1005, 1005],
    [-500, { eras_continue_years: 1 }, -504, 504],
  ])('in the era from %i with %j, year %i reads %i', (anchor, fields, year, shown) => {
    expect(toDisplayYear(year, era(anchor), settings(fields))).toBe(shown)
    expect(toAbsoluteYear(shown, era(anchor), settings(fields))).toBe(year)
  })

  it.each([
    [-3000, -1],
    [-1, -3000],
  ])('a backward era entered as %i to %i counts from its last year', (anchor, end_year) => {
    const bells = era(anchor, { end_year })
    expect([-1, -3000].map(year => toDisplayYear(year, bells, null))).toEqual([1, 3000])
    expect(toAbsoluteYear(3000, bells, null)).toBe(-3000)
  })

  it('steps over year zero only where there is none', () => {
    // Going from 1 to 0 moves on to -1, and from -2 by 3 reaches 1, which becomes 2 for the
    // skipped year.
    expect([shiftYear(1, -1, null), shiftYear(-2, 3, null), shiftYear(3, -1, null)]).toEqual([
      -1, 2, 2,
    ])
    expect(shiftYear(1, -1, settings({ year_zero_exists: 1 }))).toBe(0)
  })
})
