/*
 * Checks the geometry of popover, arrow and overlay with plain numbers, without a page or any
 * layout. The popover cases share one window, popover size and gap, and override only what each is
 * about.
 */
import { expect, it } from 'vitest'
import { buildAllowedHolesPath, buildOverlayPath } from './overlay-path'
import { arrowOffset, findPlace } from './place-popover'

const window = { width: 1000, height: 600 }
const popover = { width: 300, height: 100 }
const position = { offset: 10, padding: 10, isCentred: false }
const box = (left: number, top: number, width: number, height: number) => ({
  left,
  top,
  right: left + width,
  bottom: top + height,
})

// In the first case the left side has 500 - 300 - 20 = 180 pixels to spare, which is also the
// popover's left edge. In the fourth, `end` asks for 1000 - 300 + 10 = 710, but the margin of the
// window holds it at 690.
it.each([
  ['left comes first', box(500, 200, 50, 50), {}, 'left', { left: 180, top: 190 }],
  ['right without room at the left', box(100, 200, 50, 50), {}, 'right', { left: 170, top: 190 }],
  [
    'the wanted side where there is room',
    box(500, 200, 50, 50),
    { side: 'bottom' },
    'bottom',
    { top: 270, left: 490 },
  ],
  [
    'another side without it, and within the window',
    box(0, 0, 1000, 40),
    { side: 'top', align: 'end' },
    'bottom',
    { top: 60, left: 690 },
  ],
  ['the foot of the window in the end', box(0, 0, 1000, 600), {}, null, { left: 350, bottom: 10 }],
  [
    'the middle for no element',
    box(0, 0, 1, 1),
    { isCentred: true },
    'over',
    { left: 350, top: 250 },
  ],
] as const)('places the popover: %s', (_name, element, wanted, side, spot) => {
  expect(findPlace(element, popover, window, { ...position, ...wanted })).toEqual({ side, spot })
})

// The second and third rows lie outside the popover's span and end at its limits, 15 and 100 - 15
// - 10 = 75. The last popover is too short for both margins, so its arrow is centred: (30 - 10) /
// 2 = 10.
it.each([
  [100, 140, 80, 100, 35],
  [0, 10, 80, 100, 15],
  [500, 600, 80, 100, 75],
  [0, 10, 0, 30, 10],
])('points the arrow at %i to %i from a popover at %i of %i', (start, end, from, size, offset) => {
  expect(arrowOffset(start, end, from, size)).toBe(offset)
})

it('opens the overlay once where stage and allowed elements lie over each other', () => {
  const stage = { x: 10, y: 10, width: 20, height: 20 }
  const around = { x: 0, y: 0, width: 40, height: 40 }
  expect(buildOverlayPath(window, stage, 0)).toMatch(/^M1000,0L0,0L0,600L1000,600L1000,0ZM10,10/)
  const holes = buildAllowedHolesPath(stage, [around, around], 0)
  // Adds up the cells as width times height. The same element given twice must not count twice,
  // and the stage's own 400 must be missing.
  const area = [...holes.matchAll(/h(\d+)v(\d+)/g)].reduce((sum, [, w, h]) => sum + +w! * +h!, 0)
  expect(area).toBe(40 * 40 - 20 * 20)
})
