import { expect, test } from 'vitest'
import { inBookOrder } from './book-order'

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
