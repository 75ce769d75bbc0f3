/*
 * Checks how a step or a drop turns into a placement or a push, on a library of five books. Steps
 * are judged by the order that `planProjectPlacement` makes of them, drops by the kind of result.
 */
import { planProjectPlacement } from '@shared/library/library-placement'
import { expect, test } from 'vitest'
import { gapsAfterPush, placementOneStep, resolveShelfDrop } from './shelf-drop'

/** Books 2 and 3 are a series; book 5 stands on another shelf. */
const library = [1, 2, 3, 4, 5].map(id => ({
  id,
  shelf_id: id === 5 ? 7 : null,
  series_id: id === 2 || id === 3 ? 1 : null,
  series_position: id === 3 ? 1 : 0,
  library_position: id,
  shelf_gap_before: id === 2 ? 25 : 0,
}))
const book = (id: number) => library[id - 1]!

// Undefined means no placement: book 1 is the first of its shelf and book 4 the last. After book 1
// comes book 2, but the target becomes 3, the end of the series.
test.each([
  [4, 'before', [1, 4, 2, 3, 5]],
  [1, 'after', [2, 3, 1, 4, 5]],
  [3, 'before', [1, 3, 2, 4, 5]],
  [2, 'before', [2, 3, 1, 4, 5]],
  [1, 'before', undefined],
  [4, 'after', undefined],
] as const)('book %i moves one step %s', (id, side, order) => {
  const placement = placementOneStep(library, book(id), side)
  expect((placement && planProjectPlacement(library, placement))?.map(({ id }) => id)).toEqual(
    order,
  )
})

test.each([
  ['its own shelf', null, null, { kind: 'push', offset: 40 }],
  ['itself', null, { projectId: 1, side: 'after' }, { kind: 'push' }],
  ['the series that follows it anyway', null, { projectId: 3, side: 'before' }, { kind: 'push' }],
  ['a series', null, { projectId: 2, side: 'after' }, { kind: 'place', target: { projectId: 3 } }],
  ['another shelf', 7, null, { kind: 'place', shelfId: 7 }],
] as const)('a book dropped on %s', (_, shelfId, target, expected) => {
  expect(resolveShelfDrop(library, book(1), { shelfId, target }, 40)).toMatchObject(expected)
})

// Book 2 has a gap of 25, so a push by 12 leaves it 13.
test('a push takes its room from the gap of the next book', () => {
  expect(gapsAfterPush(book(1), book(2), 12).map(({ gapBefore }) => gapBefore)).toEqual([12, 13])
  expect(gapsAfterPush(book(1), book(2), 0)).toEqual([])
})
