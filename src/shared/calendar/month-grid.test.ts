/*
 * Checks what a month view is built from: the grid of day cells, the moon phases on each day and
 * the first and last days of seasons. The calendars and cycles are small enough to work out each
 * expected value by hand.
 */
import { describe, expect, it } from 'vitest'
import { createCalendar, type Moon, type Season } from './calendar'
import { buildMonthGrid } from './month-grid'
import { computeMoonPhaseMarkers } from './moon-phases'
import { computeSeasonMarkers, seasonContains } from './seasons'
import { earthCalendar, month, specialDay, week } from './testing/calendars'

describe('buildMonthGrid', () => {
  // The special day opens the year and takes the first weekday without getting a cell. The first
  // month therefore starts one place in, after a placeholder.
  const parts = { months: [month(1, 5), month(2, 4)], intercalaryDays: [specialDay(null)] }
  const calendar = createCalendar({ ...parts, weekdays: week(4) })
  const days = (monthId: number) =>
    buildMonthGrid(1, monthId, calendar)?.cells.map(cell => cell.day)

  it('fills the weeks from the neighboring months, but not from other years', () => {
    // One leading cell and 5 days leave 2 cells to fill two weeks of 4, taken from the next month.
    expect(days(101)).toEqual([0, 1, 2, 3, 4, 5, 1, 2])
    expect(days(102)).toEqual([4, 5, 1, 2, 3, 4, 0, 0])
  })

  it('has no grid without weekdays or for an unknown month', () => {
    expect(buildMonthGrid(1, 101, createCalendar(parts))).toBeNull()
    expect(days(7)).toBeUndefined()
  })
})

describe('computeMoonPhaseMarkers', () => {
  const marks = (cycle_length_days: number, phase_offset = 0) =>
    [...computeMoonPhaseMarkers([{ cycle_length_days, phase_offset } as Moon], 0, 28)].map(
      ([day, markers]) => `${day} ${markers.map(marker => marker.type)}`,
    )

  it('marks the day nearest to each phase', () => {
    // With a cycle of 29.5 the full moon falls 14.75 days after day 1, which is nearest to day 16.
    expect(marks(29.5)).toEqual(['1 new', '8 half', '16 full', '23 half'])
    // The offset puts the first half moon 6.5 days after day 1, and an exact half goes to the
    // later day, 8.
    expect(marks(30, 1)).toEqual(['8 half', '15 full', '23 half'])
    expect(marks(0)).toEqual([])
  })

  it('marks each phase once a day for a cycle far below a day', () => {
    // Both half phases fall on the day but give one marker.
    expect(marks(1e-9)[27]).toBe('28 new,full,half')
  })
})

it('finds the days of a season that runs over the turn of the year', () => {
  const winter = { start_month: 12, start_day: 21, end_month: 3, end_day: 20 } as Season
  const calendar = earthCalendar()
  expect([...computeSeasonMarkers([winter], calendar).keys()]).toEqual(['112-21', '103-20'])
  // The 21st is the first day of the season in month 12 but one day past its end in month 3.
  const inside = [12, 1, 3, 6].filter(number => seasonContains(winter, number, 21, calendar))
  expect(inside).toEqual([12, 1])
})
