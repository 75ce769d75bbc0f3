/*
 * Checks how a view is fitted, zoomed and moved, mostly with a map of 2000 by 1000 in a window of
 * 1000 by 700.
 */
import { expect, test } from 'vitest'
import { fitMapToViewport, revealing, toMap, UNPLACED_VIEW, zoomedAt } from './view'

const map = { width: 2000, height: 1000 }
const viewport = { width: 1000, height: 700 }
/**
 * With 40 pixels free on each side, the width decides: 920 / 2000 = 0.46. The map is then 460
 * high, and (700 - 460) / 2 = 120.
 */
const fitted = { zoom: 0.46, panX: 40, panY: 120, isChosen: false }
const chosen = { zoom: 2, panX: -900, panY: -300, isChosen: true }

// At zoom 2 the map is 4000 wide: panX 1001 puts it just past the window's right edge, while -3900
// leaves 100 pixels visible.
test.each([
  ['an unplaced view is fitted', UNPLACED_VIEW, fitted],
  ['one that was fitted to a larger window is, too', { ...chosen, isChosen: false }, fitted],
  ['a chosen view is kept', chosen, chosen],
  ['a view far off the map is fitted', { ...chosen, panX: 9000 }, fitted],
  ['a view just beside the zoomed map is fitted', { ...chosen, panX: 1001 }, fitted],
  ['a view of the last corner is kept', { ...chosen, panX: -3900 }, { ...chosen, panX: -3900 }],
])('%s', (_, view, expected) => {
  expect(fitMapToViewport(view, map, viewport)).toEqual(expected)
})

test('a small map fills a wide window, and stays so', () => {
  const [small, wide] = [500, 1600].map(width => ({ width, height: Math.min(width, 900) }))
  const view = fitMapToViewport(UNPLACED_VIEW, small!, wide!)
  // The height decides here: (900 - 80) / 500 = 1.64.
  expect(view.zoom).toBe(1.64)
  expect(fitMapToViewport(view, small!, wide!)).toEqual(view)
})

test('zooming keeps the point under the pointer, also at the limit', () => {
  const pointer = { x: 300, y: 200 }
  expect(toMap(pointer, zoomedAt(chosen, pointer, 100))).toEqual(toMap(pointer, chosen))
})

test('only a point close to the edge is centred', () => {
  // `toBe` matters, because `reveal` compares views by identity.
  expect(revealing(UNPLACED_VIEW, { x: 900, y: 350 }, viewport)).toBe(UNPLACED_VIEW)
  // x 950 moves to the middle: 500 - 950 = -450.
  expect(revealing(UNPLACED_VIEW, { x: 950, y: 350 }, viewport).panX).toBe(-450)
})
