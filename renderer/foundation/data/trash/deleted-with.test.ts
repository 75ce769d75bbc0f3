import { expect, test } from 'vitest'
import { deletedWith } from './deleted-with'
import type { DeletedItem } from './use-trash'

const item = (
  type: DeletedItem['type'],
  id: number,
  deleted_at: string,
  meta = {},
): DeletedItem => ({
  id,
  type,
  meta,
  deleted_at,
  project_id: 1,
  name: '',
  summary: null,
})

test('a folder is missed by the segments that went with it, and by no others', () => {
  const part = item('folder', 1, 'noon', { parent_folder_id: 2 })
  const trash = [
    item('segment', 11, 'noon', { folder_id: 1 }),
    item('segment', 12, 'noon', { folder_id: 3 }),
    item('segment', 13, 'morning', { folder_id: 1 }),
    item('segment', 14, 'noon', { folder_id: 2 }),
    part,
    item('folder', 2, 'noon', { parent_folder_id: 3 }),
    item('folder', 3, 'noon', { parent_folder_id: 1 }),
  ]
  const [outer, loop] = [trash.slice(0, 4), trash]
  const inner = item('folder', 3, 'noon', { parent_folder_id: 1 })
  expect(deletedWith(part, [...outer, part, inner]).map(({ id }) => id)).toEqual([11, 12])
  // folders that were put into each other by mistake don't stop it
  expect(deletedWith(part, loop)).toHaveLength(3)
})

test('a folder that was deleted before the one around it comes back with it, and is missed by its own', () => {
  const act = item('folder', 1, 'noon')
  const trash = [
    act,
    item('folder', 2, 'morning', { parent_folder_id: 1 }),
    item('segment', 21, 'morning', { folder_id: 2 }),
    item('segment', 22, 'night', { folder_id: 2 }),
    item('segment', 11, 'noon', { folder_id: 1 }),
    item('segment', 12, 'morning', { folder_id: 1 }),
  ]
  expect(deletedWith(act, trash).map(({ id }) => id)).toEqual([21, 11])
})
