/*
 * Checks the order in which deleted items are restored, so that a container exists again before
 * what belongs in it. Only type, id and the parent ids in `meta` matter here; the other fields are
 * filler.
 */
import type { DeletedItem } from '@pages/foundation/data/trash/use-trash'
import { expect, test } from 'vitest'
import { inRestoreOrder } from './restore-order'

const item = (type: DeletedItem['type'], id: number, meta = {}): DeletedItem => ({
  id,
  type,
  meta,
  project_id: 1,
  name: '',
  summary: null,
  deleted_at: '',
})

test('what holds others comes back before them, the outermost first, and notes last', () => {
  const trash = [
    item('note', 1),
    item('segment', 1, { folder_id: 3 }),
    item('concept', 1, { type_id: 8 }),
    item('folder', 3, { parent_folder_id: 2 }),
    item('type', 8, { parent_type_id: 9 }),
    item('type', 9),
    item('folder', 2, { parent_folder_id: 7 }),
    item('label', 1),
  ]
  // Folder 2 counts as outermost, since its parent 7 isn't in the trash. Folder 3 and type 8
  // follow their parents.
  expect(inRestoreOrder(trash).map(({ type, id }) => `${type} ${id}`)).toEqual([
    'type 9',
    'folder 2',
    'label 1',
    'folder 3',
    'type 8',
    'segment 1',
    'concept 1',
    'note 1',
  ])
})

test('folders that were put into each other by mistake don’t stop it', () => {
  const trash = [
    item('folder', 1, { parent_folder_id: 2 }),
    item('folder', 2, { parent_folder_id: 1 }),
  ]
  // A circle has no right order, so the test asks only that the sorting ends and keeps both
  // folders.
  expect(inRestoreOrder(trash)).toHaveLength(2)
})
