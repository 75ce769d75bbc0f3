/*
 * Checks the grouping of projects by date against a fixed present, 31 March 2026 at 9:30 local
 * time. The table tries the edges of each group with one project at a time; the last test looks at
 * the order inside a group.
 */
import { expect, it } from 'vitest'
import { groupProjectsByRecency } from './recency-groups'

const now = new Date(2026, 2, 31, 9, 30) // two days after the clocks changed in much of Europe
/**
 * Months count from 0: the default 2 is March, and `at(5, 12, 0, 3)` is 5 April.
 */
const at = (day: number, hour: number, minute: number, month = 2) =>
  new Date(2026, month, day, hour, minute).toISOString()

it.each([
  ['this very day at midnight', at(31, 0, 0), 'today'],
  ['a minute before', at(30, 23, 59), 'thisWeek'],
  ['a time still to come', at(5, 12, 0, 3), 'today'],
  ['six days ago', at(25, 0, 0), 'thisWeek'],
  ['seven days ago', at(24, 23, 59), 'thisMonth'],
  ['29 days ago', at(2, 0, 0), 'thisMonth'],
  ['30 days ago', at(1, 23, 59), 'allTime'],
  ['no time', null, 'allTime'],
  ['no real time', 'yesterday', 'allTime'],
])('puts %s (%s) under %s', (_, updated_at, group) => {
  const groups = groupProjectsByRecency([{ updated_at }], now)
  expect(Object.entries(groups).filter(([, projects]) => projects.length > 0)).toEqual([
    [group, [{ updated_at }]],
  ])
})

it('shows the newest first, and what has no time last', () => {
  // Both dates are in January, far enough back to share a group with null.
  const times = [null, at(1, 8, 0, 0), at(3, 8, 0, 0)]
  const { allTime } = groupProjectsByRecency(
    times.map(updated_at => ({ updated_at })),
    now,
  )
  expect(allTime.map(({ updated_at }) => updated_at)).toEqual([times[2], times[1], times[0]])
})
