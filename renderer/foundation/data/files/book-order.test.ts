/*
 * Checks that segments follow the nesting and positions of their folders, and that mixed entries
 * are sorted by that order.
 */
import { expect, test } from 'vitest'
import { inBookOrder, sortByBook } from './book-order'

const segment = (name: string, folder_id: number | null, position: number) => ({
  name,
  folder_id,
  position,
})

test('segments are listed as the book is read, and none is left out', () => {
  const folders = [
    { id: 1, parent_folder_id: null, position: 2 },
    { id: 2, parent_folder_id: 1, position: 1 },
    // put into each other by mistake
    { id: 3, parent_folder_id: 4, position: 1 },
    { id: 4, parent_folder_id: 3, position: 1 },
  ]
  // Folders 3 and 4 hold each other, so no path from the root reaches "Lost", and it comes last.
  // "One" precedes "Two" because folder 2 stands at position 1 inside folder 1.
  const segments = [
    segment('Epilogue', null, 3),
    segment('Lost', 4, 1),
    segment('Two', 1, 2),
    segment('Prologue', null, 1),
    segment('One', 2, 1),
  ]
  expect(inBookOrder({ folders, segments }).map(({ name }) => name)).toEqual([
    'Prologue',
    'One',
    'Two',
    'Epilogue',
    'Lost',
  ])
})

test('what stands in the book is listed in its order, before what stands elsewhere', () => {
  const segments = [
    { ...segment('Two', null, 2), id: 7 },
    { ...segment('One', null, 1), id: 8 },
  ]
  // The note and the concept reuse the segments' ids 7 and 8, so a lookup by id alone would
  // misplace them.
  const note = { type: 'note', id: 7 }
  const page = { type: 'concept', id: 8 }
  const [two, one] = segments.map(({ id }) => ({ type: 'segment', id }))
  expect(sortByBook([note, two!, page, one!], { folders: [], segments })).toEqual([
    one,
    two,
    note,
    page,
  ])
})
