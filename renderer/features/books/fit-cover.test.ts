/*
 * Checks the arithmetic of covers and leaning books with plain numbers, without rendering
 * anything.
 */
import { expect, test } from 'vitest'
import { leaningBox } from './book-shape'
import { fitBookCoverContent, fitCoverTitle } from './fit-cover'

test('on a shrinking cover the emblem gives way first, then the rule, and the title keeps a line', () => {
  const fits = [200, 130, 100, 60].map(height => {
    const pieces = { hasEmblem: true, hasRule: true, isInSeries: true }
    const { showsEmblem, showsRule, titleHeight } = fitBookCoverContent(
      { width: 109, height, lean: 0 },
      pieces,
    )
    return [showsEmblem, showsRule, Math.floor(titleHeight / 22.5)]
  })
  // At 130 px, insets and captions leave 62. Emblem and rule together would take 55.4, too much
  // for a line of 22.5, while the rule alone leaves 42.6. At 60 px nothing is left, and the title
  // is granted its line all the same.
  expect(fits).toEqual([
    [true, true, 3],
    [false, true, 1],
    [false, false, 1],
    [false, false, 1],
  ])
})

// The height of 112.5 holds five lines at 18 px. Lines are 1.25 times the font size, so 15 px
// gives 112.5 / 18.75 = 6.
test.for([
  ['Ebb', 18, 5],
  ['The Strange and Surprising Adventures of a Lamp', 15, 6],
  ['A Companion to Emberhaven', 14, 6],
  ['THE COMPANION', 12, 7],
  ['Antidisestablishmentarianism', 18, 5],
  [`The ${'long '.repeat(60)}title`, 11, 8],
])('the title %s is set in %d px on at most %d lines', ([title, fontSize, lines]) => {
  expect(fitCoverTitle(String(title), 84, 112.5)).toEqual({ fontSize, lines })
})

test.for([-16, 0, 16])('the box of a book that leans by %d degrees touches its corners', lean => {
  const [width, height, angle] = [52, 188, (lean * Math.PI) / 180]
  const box = leaningBox({ width, height, lean })
  // Measured from the middle of the bottom edge, the point the book turns about, with y upwards.
  const corners = [-width / 2, width / 2].flatMap(x => [0, height].map(y => [x, y] as const))
  const xs = corners.map(
    ([x, y]) => box.left + width / 2 + x * Math.cos(angle) + y * Math.sin(angle),
  )
  const ys = corners.map(([x, y]) => box.bottom - x * Math.sin(angle) + y * Math.cos(angle))
  expect([Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]).toEqual(
    [0, box.width, 0, box.height].map(edge => expect.closeTo(edge)),
  )
})
