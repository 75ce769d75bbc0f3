/*
 * Checks which segments count as thrown away with a folder: those with the folder's own time that
 * lie in it or in a folder below it.
 */
import type { DeletedItem } from '@pages/foundation/data/trash/use-trash'
import { expect, test } from 'vitest'
import { segmentsDeletedWith } from './segments-of-folder'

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
  // Folder 1 lies in folder 2, so segment 14, which belongs to the parent, must not be counted.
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
  // In `loop` the folders form a ring: 1 holds 3, 3 holds 2 and 2 holds 1.
  const [outer, loop] = [trash.slice(0, 4), trash]
  const inner = item('folder', 3, 'noon', { parent_folder_id: 1 })
  // Folder 3 lies in 1, so 11 and 12 count; 13 has another time. In the ring, folder 2 is reached
  // as well, which adds 14 and makes three.
  expect(segmentsDeletedWith(part, [...outer, part, inner]).map(({ id }) => id)).toEqual([11, 12])
  // folders that were put into each other by mistake don't stop it
  expect(segmentsDeletedWith(part, loop)).toHaveLength(3)
})
