/*
 * Checks the canvas geometry with plain numbers: where a dropped picture lands, how far a resize
 * may go, and whether a stored placement gives the same rectangle back. The cases share one
 * neighbour and one measure, so their expected values follow from those two.
 */
import { expect, test } from 'vitest'
import {
  arrangeAddedImages,
  getCanvasDrop,
  toCanvasPlacement,
  toCanvasRect,
} from './canvas-placement'
import { isCanvasRectFree, placeCanvasRect } from './canvas-rect'
import { type Corner, limitCanvasResize, resizeCanvasRect } from './resize-rect'

const rect = (left: number, top: number, width = 100, height = 100) => ({
  left,
  top,
  width,
  height,
})
/**
 * Covers 300 to 400 both ways. With the 16 px gap, the nearest free left edge on its right is 416
 * and the nearest right edge on its left is 284.
 */
const neighbour = rect(300, 300)
const measure = {
  width: 1000,
  anchors: new Map([
    ['top', 30],
    ['shelf:stories', 120],
    ['shelf:4', 500],
  ]),
}

// The two snapping cases fix the limit: 428 is 12 px from 416 and snaps, 429 is 13 px away and
// stays. In the shortest-way case, going down takes 66 px (350 to 416), less than the 106 px to
// the right.
test.each([
  ['snaps to the gap from 12 px', rect(428, 340), rect(416, 340)],
  ['does not snap from 13 px', rect(429, 340), rect(429, 340)],
  ['snaps to the left edge but not to the top', rect(10, 10), rect(0, 10)],
  ['comes back into the canvas', rect(990, -50), rect(900, 0)],
  ['leaves another picture by the shortest way', rect(310, 350), rect(310, 416)],
  ['prefers the right among equals', rect(300, 300), rect(416, 300)],
  ['stays at its height when it is wider than the canvas', rect(50, 20, 1200), rect(0, 20, 1200)],
])('a dropped picture %s', (_, dropped, landed) => {
  expect(placeCanvasRect(dropped, [neighbour], 1000)).toEqual(landed)
})

test('a picture at the edge of a wide window stands at the edge of a narrower one', () => {
  // The centre line is at 500, so the pictures are stored with x -500 and 260. At width 600 that
  // gives left -200 and 560, which are clamped to 0 and to 600 - 240 = 360.
  const placements = [rect(0, 200, 240), rect(760, 200, 240)].map(each =>
    toCanvasPlacement(each, measure),
  )
  const narrow = { ...measure, width: 600 }
  expect(placements.map(each => toCanvasRect(each, narrow).left)).toEqual([0, 360])
})

// A right edge held at 284 leaves 284 - 100 = 184 px of width. In proportion, 100 by 50 then
// becomes 184 by 92. The picture at 195 already ends at 295, past 284, so it keeps its 100 px
// instead of shrinking to 89.
test.each<[string, ReturnType<typeof rect>, Corner, number, boolean, object]>([
  ['stops 16 px before a neighbour', rect(100, 300), 'br', 150, false, rect(100, 300, 184, 250)],
  [
    'keeps its proportions there',
    rect(100, 300, 100, 50),
    'br',
    150,
    true,
    rect(100, 300, 184, 92),
  ],
  [
    'is limited to the left from a left corner',
    rect(500, 320),
    'tl',
    -150,
    false,
    rect(416, 170, 184, 250),
  ],
  ['is not shrunk by a close neighbour', rect(195, 300), 'br', 30, false, rect(195, 300, 100, 130)],
  [
    'is not limited by one that it overlaps',
    rect(250, 250),
    'br',
    30,
    false,
    rect(250, 250, 130, 130),
  ],
  ['stays 48 px large', rect(0, 0), 'br', -500, false, rect(0, 0, 48, 48)],
])('a resized picture %s', (_, start, corner, by, keepsProportions, expected) => {
  const how = { corner, keepsProportions }
  const proposed = resizeCanvasRect(start, { x: by, y: by }, 1000, how)
  expect(limitCanvasResize(start, proposed, [neighbour], how)).toEqual(expected)
})

test('a picture follows its shelf and the centre line', () => {
  const placement = toCanvasPlacement(rect(100, 520), measure)
  // The last anchor at or above 520 is shelf 4 at 500, hence y 20, and x is 100 - 500. With the
  // shelf at 800 and the centre at 600, the picture moves to 200, 820.
  expect(placement).toMatchObject({ anchor: 'shelf', anchorShelfId: 4, x: -400, y: 20 })
  expect(toCanvasRect(placement, { width: 1200, anchors: new Map([['shelf:4', 800]]) })).toEqual(
    rect(200, 820),
  )
  // Covers a top above the first anchor, one below 'top', and one below the stories shelf, whose
  // stored id is null.
  for (const top of [0, 60, 130])
    expect(toCanvasRect(toCanvasPlacement(rect(5, top), measure), measure)).toEqual(rect(5, top))
})

test('a new picture covers no book', () => {
  const book = rect(400, 0, 200, 500)
  // The drop starts at left 380 and top 250 - 80 = 170, on top of the book, so the test passes
  // only if the picture is moved.
  const added = { ...getCanvasDrop(0, { kind: 'viewport' }, measure, 250), height: 160 }
  const [image] = arrangeAddedImages([added], [], measure, [book])
  expect(isCanvasRectFree(toCanvasRect(image!, measure), [book], 1000)).toBe(true)
})

test('pictures that are added together keep their distance', () => {
  // The starting places are just 24 px apart, so these pictures would overlap without
  // `arrangeAddedImages`.
  const added = [0, 1, 2].map(index => ({
    ...getCanvasDrop(index, { kind: 'shelf', shelfId: null }, measure, 0),
    height: 160,
  }))
  const rects = arrangeAddedImages(added, [], measure).map(image => toCanvasRect(image, measure))
  expect(rects.map((each, at) => isCanvasRectFree(each, rects.toSpliced(at, 1), 1000))).toEqual([
    true,
    true,
    true,
  ])
})
