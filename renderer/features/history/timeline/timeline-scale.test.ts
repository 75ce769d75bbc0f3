/*
 * Checks the session jumps, the choice of dates and the thinning of the graph.
 */
import { expect, test } from 'vitest'
import { findSessions, sessionJump } from './sessions'
import { dateMarkers, wordCountGraph } from './timeline-scale'

/**
 * Minutes beyond 59 roll over into later hours and days.
 */
const savesAt = (...minutes: number[]) =>
  minutes.map(at => ({ createdAt: new Date(2026, 0, 5, 10, at).getTime() }))

// The pauses are 20, 40, 1 and 30 minutes. Sessions start at saves 0 and 2, because a pause of
// exactly 30 is not longer than the gap.
test.each([
  [0, 1, 2],
  [2, -1, 0],
  [3, -1, 2],
  [2, 1, 4],
  [0, -1, 0],
] as const)('from save %i a jump of %i sessions leads to save %i', (index, direction, target) => {
  expect(sessionJump(findSessions(savesAt(0, 20, 60, 61, 91)), index, 5, direction)).toBe(target)
})

test('dates keep their distance, and none is repeated', () => {
  const DAY = 24 * 60
  const saves = savesAt(
    0,
    DAY,
    DAY + 1,
    DAY + 60,
    DAY + 61,
    DAY + 62,
    DAY + 200,
    DAY + 201,
    3 * DAY,
    4 * DAY,
    4 * DAY,
  )
  // Sessions start at 0, 10, 30, 60, 80 and 90 percent. Those at 10 and 90 are too close to the
  // date before, and 60 would repeat Jan 6.
  expect(dateMarkers(saves, findSessions(saves))).toEqual([
    { position: 0, text: 'Jan 5, 2026' },
    { position: 30, text: 'Jan 6, 2026' },
    { position: 80, text: 'Jan 8, 2026' },
  ])
})

test('the graph of a long history is thinned, and still shows the one save that lost the text', () => {
  const saves = Array.from({ length: 20_000 }, (_, at) => ({ wordCount: at === 7_777 ? 0 : 1_234 }))
  const { points, maxWords } = wordCountGraph(saves)
  expect(maxWords).toBe(1_300)
  expect(points.length).toBeLessThan(1_010)
  // 7,777 of 19,999 steps is 38.9 percent.
  expect(points.filter(({ y }) => y === 100).map(({ x }) => Math.round(x))).toEqual([39])
  expect([points[0]?.x, points.at(-1)?.x]).toEqual([0, 100])
})

test('a single empty save has a point on the bottom line', () => {
  expect(wordCountGraph([{ wordCount: 0 }]).points).toEqual([{ x: 0, y: 100 }])
})
