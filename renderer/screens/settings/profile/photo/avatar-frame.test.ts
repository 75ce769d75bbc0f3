/*
 * Checks with worked numbers how `placeImage` covers the square and how `panFrame` moves the
 * frame.
 */
import { expect, it } from 'vitest'
import { panFrame, placeImage } from './avatar-frame'

// Ratio 2 at zoom 1 makes a box of 200 by 100. With `x` at 100 the whole overflow of 100 lies to
// the left, hence left -100.
it.each([
  [2, { x: 100, y: 50, zoom: 1 }, { width: 200, height: 100, left: -100, top: 0 }],
  [0.5, { x: 50, y: 50, zoom: 1 }, { width: 100, height: 200, left: 0, top: -50 }],
  [1, { x: 25, y: 100, zoom: 2 }, { width: 200, height: 200, left: -25, top: -100 }],
])('covers the square with an image of ratio %d', (ratio, frame, box) => {
  expect(placeImage(frame, ratio)).toEqual(box)
})

it('follows the pointer up to the edge, and centres an axis without overflow', () => {
  const frame = { x: 50, y: 10, zoom: 1 }
  // The width of 200 percent overflows a side of 200 by 200 pixels, so 50 pixels are 25 percent
  // and `x` falls from 50 to 25. The height has no overflow, so `y` goes from 10 to 50.
  expect(panFrame(frame, 2, 200, [50, 50])).toEqual({ x: 25, y: 50, zoom: 1 })
  expect(panFrame(frame, 2, 200, [-500, 0]).x).toBe(100)
})
