/*
 * Pins down where groups' centres start and how far hostility moves them, with positions worked
 * out by hand from the formulas.
 */
import { DEFAULT_GRAPH_GROUP_FORCES, type GraphGroup } from '@shared/planning/graph-preferences'
import { expect, it } from 'vitest'
import { seedGroupCenters } from './group-centers'

const group = (id: string, centerBiasX = 0) =>
  ({ id, forces: { ...DEFAULT_GRAPH_GROUP_FORCES, centerBiasX } }) as GraphGroup

const square = { width: 1000, height: 1000 }

it('starts on a circle, clockwise from the right, and stays within the view', () => {
  const centers = seedGroupCenters(
    [...'abcd'].map(id => group(id)),
    square,
    [],
  )
  expect([...centers.values()].map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([
    [760, 500],
    [500, 760],
    [240, 500],
    [500, 240],
  ])
  // The radius is at least 80, which would put the centre at x = 130; the margin of 24 brings it
  // back to 76.
  expect(seedGroupCenters([group('a')], { width: 100, height: 50 }, []).get('a')).toEqual({
    x: 76,
    y: 25,
  })
})

it.each([
  [{ strength: 1, distance: 220 }, 0.81],
  [{ strength: -1, distance: 220 }, 0],
  [{ strength: 1, distance: 10 }, 0],
])('a hostility of %j moves centres that are 100 apart by %d', (hostility, moved) => {
  const pair = { sourceGroupId: 'a', targetGroupId: 'b', ...hostility }
  const gone = { ...pair, targetGroupId: 'deleted' }
  // The biases put a at x = 550 and b at 450. Three passes move a by about 0.27 each, 0.81 in all.
  // The pair with a deleted group must change nothing.
  const centers = seedGroupCenters([group('a', -210), group('b', 210)], square, [pair, gone])
  expect(centers.get('a')!.x - 550).toBeCloseTo(moved, 1)
})
