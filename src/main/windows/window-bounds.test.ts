/*
 * Checks fitBounds on two displays that stand side by side, 1920 and 1280 wide, with a smallest
 * size of 400 by 400. The rows call place while the table is built, so the test body only
 * compares.
 */
import type { Display, Displays } from '@desktop-shell'
import { describe, expect, it } from 'vitest'
import { fitBounds } from './window-bounds'

const display = (id: number, x: number, width: number, height: number): Display => {
  const area = { x, y: 0, width, height }
  return { id, bounds: area, workArea: area, scaleFactor: 1 }
}
const left = display(1, 0, 1920, 1040)
const right = display(2, 1920, 1280, 1000)
const displays: Displays = {
  all: [left, right],
  primary: left,
  // Goes by the middle of the area and so names a display even for bounds beyond both: x 9000
  // gives the right one.
  matching: area => (area.x + area.width / 2 < 1920 ? left : right),
  onChanged: () => () => {},
}
const place = (x: number, width: number, preferred = {}) =>
  fitBounds({ x, y: 0.4, width, height: 600 }, displays, { width: 400, height: 400 }, preferred)

describe('fitBounds', () => {
  // Centring gives (1920 - 800) / 2 = 560 on the left display and 1920 + (1280 - 800) / 2 = 2160
  // on the right.
  it.each([
    ['raises a size below the smallest', place(10, 300), { x: 10, width: 400 }],
    ['shrinks to the display', place(-50, 3000), { x: 0, width: 1920 }],
    ['moves in from beyond the edge', place(2900, 800), { x: 2400, width: 800 }],
    ['centres on the main display when its own has gone', place(9000, 800), { x: 560, width: 800 }],
    [
      'centres on the display it was on',
      place(9000, 800, { displayId: 2 }),
      { x: 2160, width: 800 },
    ],
    [
      'knows a display again by its measures',
      place(9000, 800, { displayId: 7, displayWorkArea: { ...right.workArea } }),
      { x: 2160, width: 800 },
    ],
  ])('%s', (_, fitted, expected) => expect(fitted).toMatchObject(expected))
})
