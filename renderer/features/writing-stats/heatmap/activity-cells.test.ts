/*
 * Checks how a year of daily counts becomes heatmap cells: weeks first, then cells for each view,
 * then the columns for the month names.
 */
import { expect, test } from 'vitest'
import {
  activityLevel,
  buildActivityCells,
  buildYearWeeks,
  findMonthColumns,
} from './activity-cells'

/**
 * With today as 6 January, the 20th lies ahead, so its 999 must not become the maximum.
 */
const days = [
  { date: '2026-01-01', value: 100 },
  { date: '2026-01-02', value: -5 },
  { date: '2026-01-05', value: 40 },
  { date: '2026-01-20', value: 999 },
]
const weeks = buildYearWeeks(days, 2026, '2026-01-06')

// In 2028 one day fills the first column, 52 full weeks follow, and 31 December stands alone in
// the last.
test('a leap year that starts on a Saturday has 54 columns', () => {
  expect([weeks.length, buildYearWeeks([], 2028, '2026-01-06').length]).toEqual([53, 54])
})

test('levels are quarters of the best day; negative and future days are empty', () => {
  // 26 of 100 is just over a quarter and so reaches level 2, while 25 is still level 1.
  expect([100, 26, 25, 0].map(value => activityLevel(value, 100))).toEqual([4, 2, 1, 0])
  const filled = buildActivityCells(weeks, 'daily').filter(({ value }) => value > 0)
  expect(filled).toMatchObject([
    { date: '2026-01-01', column: 0, row: 4, levels: [4] },
    { date: '2026-01-05', column: 1, row: 1, levels: [2] },
  ])
})

test('weeks rise from the bottom, and the running total stops at this week', () => {
  // The second week has 40 words against a best of 100: 2.8 of seven squares rounds up to 3, each
  // at level 2.
  expect(buildActivityCells(weeks, 'weekly')[1]?.levels).toEqual([0, 0, 0, 0, 2, 2, 2])
  const totals = buildActivityCells(weeks, 'cumulative').map(({ value }) => value)
  expect(totals.slice(0, 3)).toEqual([100, 140, 0])
})

test.each(['daily', 'weekly'] as const)('months stand over their first week: %s', view => {
  // 1 July is a Wednesday, so in the weekly view it is found through the cell dated 28 June.
  const columns = findMonthColumns(buildActivityCells(weeks, view), 2026)
  expect([0, 1, 2, 6, 11].map(month => columns[month])).toEqual([
    { month: '2026-01-01', column: 0 },
    { month: '2026-02-01', column: 5 },
    { month: '2026-03-01', column: 9 },
    { month: '2026-07-01', column: 26 },
    { month: '2026-12-01', column: 48 },
  ])
})
