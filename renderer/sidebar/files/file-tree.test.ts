// @vitest-environment happy-dom
import type { ProjectFiles } from '@pages/foundation/data/files/project-files'
import { expect, test } from 'vitest'
import { groupFileTreeItems, toFileTreeSegmentItem } from './file-tree-items'
import { reorderFolderPlanningSegments } from './move-file-or-folder'
import { moveInFiles } from './move-in-files'

/**
 * Folder 1 and segment 1 share a number on purpose of the tests below: mixing up the kinds would
 * change the results. Folder 9 is of another type and must not appear.
 */
const files = {
  folders: [
    { id: 1, parent_folder_id: null, position: 2, folder_type: 'segment' },
    { id: 2, parent_folder_id: 1, position: 2, folder_type: 'segment' },
    { id: 9, parent_folder_id: null, position: 1, folder_type: 'concept' },
  ],
  segments: [
    { id: 1, folder_id: null, position: 1 },
    { id: 2, folder_id: 1, position: 1 },
    { id: 3, folder_id: 1, position: 3 },
  ],
} as unknown as ProjectFiles

/**
 * Gives kind and id together, or undefined for a folder without children.
 */
const orderIn = (shown: ProjectFiles, folderId: number | null) =>
  groupFileTreeItems(shown)
    .get(folderId)
    ?.map(({ itemType, id }) => `${itemType} ${id}`)

test('the tree holds the folders of segments alone, and one item for one record', () => {
  // Segment 1 has position 1 and folder 1 has position 2. Folder 9 has position 1 too but is
  // filtered out.
  expect(orderIn(files, null)).toEqual(['segment 1', 'folder 1'])
  const [first] = files.segments
  // Compares identity, not content: a fresh copy with equal fields would fail.
  expect(toFileTreeSegmentItem(first!)).toBe(toFileTreeSegmentItem(first!))
})

const segment = (id: number) => ({ itemType: 'segment', id }) as const
const folder = (id: number) => ({ itemType: 'folder', id }) as const

test('a moved item stands at its new place without the tree being read again', () => {
  // The full order of folder 1 after the move, with segment 1 already at index 1.
  const order = [segment(2), segment(1), folder(2), segment(3)]
  const moved = moveInFiles(files, { ...segment(1), parentFolderId: 1, index: 1, order })
  expect(orderIn(moved, null)).toEqual(['folder 1'])
  expect(orderIn(moved, 1)).toEqual(['segment 2', 'segment 1', 'folder 2', 'segment 3'])
})

test('the numbers count what is in the trash, as the next save will say', () => {
  // Segment 7 is not among the files, yet it takes up a number in the order.
  const order = [segment(2), segment(7), segment(1), folder(1)]
  const moved = moveInFiles(files, { ...segment(2), parentFolderId: null, index: 0, order })
  // The order gives segment 2 the number 1, segment 7 the number 2 and segment 1 the number 3.
  // Segment 3 lies in folder 1 and keeps its 3.
  expect(moved.segments.map(({ position }) => position)).toEqual([3, 1, 3])
  // Folder 1 comes fourth in the order; folders 2 and 9 are not in it and keep 2 and 1.
  expect(moved.folders.map(({ position }) => position)).toEqual([4, 2, 1])
})

test('a plan is renumbered from 0, and one without the segment stays as it is', () => {
  const plan = { segments: [{ id: 1 }, { id: 2 }, { id: 3 }] } as unknown as Parameters<
    typeof reorderFolderPlanningSegments
  >[0]
  // Index 99 lies past the end, so segment 1 goes last and the positions run from 0 to 2.
  expect(reorderFolderPlanningSegments(plan, 1, 99)?.segments).toEqual([
    { id: 2, position: 0 },
    { id: 3, position: 1 },
    { id: 1, position: 2 },
  ])
  // Segment 8 is not in the plan, and the very same object must come back, not an equal copy.
  expect(reorderFolderPlanningSegments(plan, 8, 0)).toBe(plan)
})
