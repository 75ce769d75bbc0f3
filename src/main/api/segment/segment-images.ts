/*
 * Keeps the ordered list of images attached to a segment. Every change runs in one transaction
 * that first checks that the segment is live and that incoming images are live and of the same
 * project, then edits the attachment rows and touches the project. Positions only grow from the
 * highest one in use, so removing an image leaves a gap and moves no other.
 */
import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { imagesTable } from '@shared/db/schemas/media'
import { segmentImagesTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, count, eq, isNull, max } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export type SegmentImageChanges = {
  readonly add: readonly number[]
  readonly remove: readonly number[]
}

export function addSegmentImage(segmentId: number, imageId: number): void {
  inTransaction(transaction => {
    const projectId = assertSegmentImageBelongsToSameProject(transaction, segmentId, imageId)
    attachImages(transaction, segmentId, [imageId])
    touchProjectInDatabase(projectId, transaction)
  })
}

/** An image in both lists is added. */
export function changeSegmentImages(segmentId: number, changes: SegmentImageChanges): void {
  // Repeats must go, because the check below compares the length with a count of rows: [7, 7, 9]
  // would give 3 against 2 found, while [7, 9] gives 2 and 2.
  const added = [...new Set(changes.add)]
  const removed = changes.remove.filter(id => !added.includes(id))
  // An empty change ends before the database is asked, so it does not even notice an unknown
  // segment.
  if (added.length + removed.length === 0) return
  inTransaction(transaction => {
    const projectId = readProjectOfSegment(transaction, segmentId)
    if (projectId === undefined) throw new Error('Segment not found')
    // Only images to add are checked. Those to remove may be in the trash or belong elsewhere; ids
    // that are not attached simply match no row.
    if (countLiveImages(transaction, projectId, added) !== added.length) {
      throw new Error('Images and segment must belong to the same project')
    }
    transaction
      .delete(segmentImagesTable)
      .where(
        and(
          eq(segmentImagesTable.segment_id, segmentId),
          isOneOf(segmentImagesTable.image_id, removed),
        ),
      )
      .run()
    // Attaching comes after the delete, so new places follow the highest one that remains. With 0
    // and 1 taken and 1 removed, the next image gets 1.
    attachImages(transaction, segmentId, added)
    touchProjectInDatabase(projectId, transaction)
  })
}

export function removeSegmentImage(segmentId: number, imageId: number): void {
  inTransaction(transaction => {
    const projectId = assertSegmentImageBelongsToSameProject(transaction, segmentId, imageId)
    transaction.delete(segmentImagesTable).where(isAttachment(segmentId, imageId)).run()
    touchProjectInDatabase(projectId, transaction)
  })
}

/** The new image takes the old one's place, or keeps its own when it is attached already. */
export function replaceSegmentImage(
  segmentId: number,
  imageId: number,
  replacementId: number,
): void {
  inTransaction(transaction => {
    // The check falls on the replacement; the old image may be in the trash and can still be
    // replaced.
    const projectId = assertSegmentImageBelongsToSameProject(transaction, segmentId, replacementId)
    // Replacing an image by itself ends here, after the check but without asking whether it is
    // attached, and the project is not touched.
    if (imageId === replacementId) return
    const attached = transaction
      .select()
      .from(segmentImagesTable)
      .where(
        and(
          eq(segmentImagesTable.segment_id, segmentId),
          isOneOf(segmentImagesTable.image_id, [imageId, replacementId]),
        ),
      )
      .all()
    const replaced = attached.find(row => row.image_id === imageId)
    if (!replaced) throw new Error('Segment does not reference the image being replaced')
    const isThisRow = eq(segmentImagesTable.id, replaced.id)
    // More than one row means that the replacement is attached too. The old row is then deleted,
    // as rewriting it would attach one image twice; otherwise only image_id changes and the
    // position stays.
    if (attached.length > 1) transaction.delete(segmentImagesTable).where(isThisRow).run()
    else
      transaction.update(segmentImagesTable).set({ image_id: replacementId }).where(isThisRow).run()
    touchProjectInDatabase(projectId, transaction)
  })
}

/** Returns the project that both belong to. */
export function assertSegmentImageBelongsToSameProject(
  database: DatabaseReader,
  segmentId: number,
  imageId: number,
): number {
  const projectId = readProjectOfSegment(database, segmentId)
  // An unknown or trashed segment and an unsuitable image end in the same error, so callers cannot
  // tell them apart.
  if (projectId === undefined || countLiveImages(database, projectId, [imageId]) === 0) {
    throw new Error('Image and segment must belong to the same project')
  }
  return projectId
}

/** One that is attached already keeps its place; the number it would have had stays free. */
function attachImages(
  transaction: Transaction,
  segmentId: number,
  imageIds: readonly number[],
): void {
  // The highest position is read once, before the first insert, and the places of the whole batch
  // are counted from it.
  const last = transaction
    .select({ position: max(segmentImagesTable.position) })
    .from(segmentImagesTable)
    .where(eq(segmentImagesTable.segment_id, segmentId))
    .get()
  // The maximum of no rows is null, so the first image of a segment gets -1 + 1 = 0.
  const first = (last?.position ?? -1) + 1
  // The index also advances over images that are skipped. If the last place is 2 and the first of
  // two images is attached already, the second gets 4 and 3 stays free.
  imageIds.forEach((image_id, index) => {
    transaction
      .insert(segmentImagesTable)
      .values({ segment_id: segmentId, image_id, position: first + index })
      .onConflictDoNothing()
      .run()
  })
}

/**
 * Gives undefined for a trashed segment just as for an unknown one.
 */
function readProjectOfSegment(database: DatabaseReader, segmentId: number): number | undefined {
  return database
    .select({ projectId: segmentsTable.project_id })
    .from(segmentsTable)
    .where(and(eq(segmentsTable.id, segmentId), isNull(segmentsTable.deleted_at)))
    .get()?.projectId
}

/**
 * Counts rows and not list entries, so a caller that compares the result with the length of its
 * list must pass distinct ids.
 */
function countLiveImages(
  database: DatabaseReader,
  projectId: number,
  imageIds: readonly number[],
): number {
  const found = database
    .select({ images: count() })
    .from(imagesTable)
    .where(
      and(
        eq(imagesTable.project_id, projectId),
        isNull(imagesTable.deleted_at),
        isOneOf(imagesTable.id, imageIds),
      ),
    )
    .get()
  return found?.images ?? 0
}

/**
 * Matches on both columns, so the same image attached to other segments is left alone.
 */
const isAttachment = (segmentId: number, imageId: number) =>
  and(eq(segmentImagesTable.segment_id, segmentId), eq(segmentImagesTable.image_id, imageId))
