/*
 * Tests how images are attached to a segment, removed, changed in bulk and replaced, against a
 * real database in a fresh workspace. The checks compare pairs of image id and position, because
 * gaps and kept places are part of the expected behaviour.
 */
import { getDb } from '@main/db/database'
import { insertImage, insertProject, insertSegment } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { imagesTable } from '@shared/db/schemas/media'
import { segmentImagesTable } from '@shared/db/schemas/segment'
import { asc, eq } from 'drizzle-orm'
import { beforeEach, expect, it } from 'vitest'
import {
  addSegmentImage,
  changeSegmentImages,
  removeSegmentImage,
  replaceSegmentImage,
} from './segment-images'

let projectId: number
let segmentId: number
workspacePerTest()
beforeEach(() => {
  projectId = insertProject().id
  segmentId = insertSegment(projectId).id
})

/**
 * The cast promises two ids at least; further ones need an exclamation mark where they are used.
 */
const newImages = (count: number) =>
  Array.from({ length: count }, () => insertImage(projectId).id) as [number, number, ...number[]]

/** Image ids with their places. */
const attached = () =>
  getDb()
    .select()
    .from(segmentImagesTable)
    .orderBy(asc(segmentImagesTable.position))
    .all()
    .map(({ image_id, position }) => [image_id, position])

it('attaches behind the last one and keeps the places of the others', () => {
  const [first, second, third, fourth] = newImages(4)
  for (const id of [first, second, third!]) addSegmentImage(segmentId, id)
  removeSegmentImage(segmentId, second)
  // The places are 0 and 2 by now. Adding the first again changes nothing, and the fourth goes
  // behind the highest place, to 3; the gap at 1 is not filled.
  addSegmentImage(segmentId, first)
  addSegmentImage(segmentId, fourth!)
  expect(attached()).toEqual([
    [first, 0],
    [third, 2],
    [fourth, 3],
  ])
})

it('changes many at once, where adding wins over removing', () => {
  const [four, seven, nine] = newImages(3)
  changeSegmentImages(segmentId, { add: [four], remove: [] })
  // The doubled seven counts once, and nine is in both lists and so is added. Four is removed
  // before the others are attached, which is why places start at 0 again.
  changeSegmentImages(segmentId, { add: [seven, seven, nine!], remove: [nine!, four] })
  expect(attached()).toEqual([
    [seven, 0],
    [nine, 1],
  ])
})

it('puts one image in the place of another, and none twice', () => {
  const [five, six, eight] = newImages(3)
  changeSegmentImages(segmentId, { add: [five, six], remove: [] })
  replaceSegmentImage(segmentId, five, eight!)
  expect(attached()[0]).toEqual([eight, 0])
  // Six is attached already at place 1, so the row of eight goes and six stays where it is.
  replaceSegmentImage(segmentId, eight!, six)
  expect(attached()).toEqual([[six, 1]])
  const notAttached = 'Segment does not reference the image being replaced'
  expect(() => replaceSegmentImage(segmentId, five, eight!)).toThrow(notAttached)
})

it('keeps images of other projects and of the trash out', () => {
  const foreign = insertImage(insertProject().id).id
  const [trashed] = newImages(1)
  // The image has to be attached while it is still live, since a trashed one is refused.
  addSegmentImage(segmentId, trashed)
  getDb()
    .update(imagesTable)
    .set({ deleted_at: new Date() })
    .where(eq(imagesTable.id, trashed))
    .run()
  const message = 'Image and segment must belong to the same project'
  expect(() => addSegmentImage(segmentId, foreign)).toThrow(message)
  expect(() => removeSegmentImage(segmentId, trashed)).toThrow(message)
  expect(() => changeSegmentImages(segmentId, { add: [foreign], remove: [] })).toThrow(
    'Images and segment must belong to the same project',
  )
  // The bulk change checks only the images to add, so it can detach a trashed one where the single
  // removal above throws.
  changeSegmentImages(segmentId, { add: [], remove: [trashed] })
  expect(attached()).toEqual([])
})
