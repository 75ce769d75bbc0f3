/*
 * Checks how books are spread over rows. The expected numbers are the left edges of the books,
 * nested by row, by run and by book.
 */
import { expect, test } from 'vitest'
import { packShelfRows } from './pack-shelf'

const spine = {
  shelf_face: 'spine',
  spine_width: 50,
  spine_height: 200,
  spine_lean_degrees: 0,
} as const
const unit = (series: boolean, ...gaps: number[]) => ({
  key: '',
  series,
  books: gaps.map(shelf_gap_before => ({ project: { ...spine, shelf_gap_before } })),
})
const book = (gap = 0) => unit(false, gap)

// In the series case, its first book stands at 50 + 2 + 14 = 66, after a book, the spacing and a
// cap. The third wraps, and starts at 14 behind a new cap.
test.each([
  ['books stand side by side', [book(), book(), book(20)], 200, [[[0], [52], [124]]]],
  ['a gap goes along to the next row', [book(), book(120)], 200, [[[0]], [[120]]]],
  ['a gap that fits no row is left out', [book(480), book(480)], 200, [[[0]], [[0]]]],
  ['a book wider than the shelf stands alone', [book(), book()], 30, [[[0]], [[0]]]],
  [
    'a series has its caps in every row',
    [book(), unit(true, 0, 0, 0), book()],
    200,
    [
      [[0], [66, 118]],
      [[14], [80]],
    ],
  ],
])('%s', (_, units, width, lefts) => {
  const rows = packShelfRows(units, width, 64)
  expect(rows.map(({ runs }) => runs.map(({ books }) => books.map(({ left }) => left)))).toEqual(
    lefts,
  )
})
