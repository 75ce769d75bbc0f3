/*
 * Keeps the pictures that are placed on the library page. A placement row holds position, size,
 * anchor, frame and stacking number, and points to an image row that still belongs to a project.
 * Reads and changes join the two through selectPlacements, and toCanvasImage shapes what callers
 * get. Changes run in a transaction, where a missing shelf, image or placement ends in a thrown
 * error.
 */
import { saveImages } from '@main/api/image/save-image-files'
import { type DatabaseReader, getDb, inTransaction, type Transaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { libraryCanvasImagesTable } from '@shared/db/schemas/library'
import { imagesTable } from '@shared/db/schemas/media'
import { isCanvasImageFrame } from '@shared/library/library-rules'
import { and, asc, eq, isNull, max } from 'drizzle-orm'
import { type CanvasImageColumns, type CanvasImageStart, clampCanvasSize } from './canvas-placement'
import { libraryItemNotFound } from './not-found'
import { assertShelfExists } from './shelves'

/** Pixels between the pictures of one upload, so that each can be seen. */
const UPLOAD_STEP = 24
/**
 * Used for an image whose stored width or height is null or 0: a width of 240 then gives a height
 * of 160.
 */
const DEFAULT_ASPECT_RATIO = 3 / 2

type Placement = typeof libraryCanvasImagesTable.$inferSelect
type ImageRow = typeof imagesTable.$inferSelect

export type CanvasImage = ReturnType<typeof toCanvasImage>

/** The pictures on the library page, from back to front. Those in the trash wait unseen. */
export function getCanvasImages(): CanvasImage[] {
  return selectPlacements(getDb())
    .where(isNull(imagesTable.deleted_at))
    .orderBy(asc(libraryCanvasImagesTable.z), asc(libraryCanvasImagesTable.id))
    .all()
    .map(({ placement, image }) => toCanvasImage(placement, image))
}

/** Puts a picture of any project in front of the others. */
export function addCanvasImage(id: number, start: CanvasImageStart): CanvasImage {
  return inTransaction(transaction => insertCanvasImage(transaction, id, start))
}

/** Saves chosen files into a project and places them, each a step beside the last. */
export async function uploadCanvasImages(
  id: number,
  filePaths: readonly string[],
  start: CanvasImageStart,
): Promise<CanvasImage[]> {
  // Grows as files are saved, and its length sets the next step. From x 100, y 50 the second
  // picture lands at 124, 74; a file that fails to save uses up no step.
  const placed: CanvasImage[] = []
  // at once, so that a broken file among them leaves none of the others unplaced
  await saveImages(filePaths, id, image => {
    const step = placed.length * UPLOAD_STEP
    placed.push(addCanvasImage(image.id, { ...start, x: start.x + step, y: start.y + step }))
  })
  // When saveImages rejects, the caller gets the error instead of this list, but placements made
  // before that stay, since each had its own transaction.
  return placed
}

export function updateCanvasImage(id: number, columns: CanvasImageColumns): CanvasImage {
  return inTransaction(transaction => {
    // Undefined leaves the anchor as it is and null names no shelf row, so neither needs the
    // lookup.
    if (columns.anchor_shelf_id) assertShelfExists(columns.anchor_shelf_id, transaction)
    return changePlacement(transaction, id, columns)
  })
}

export function bringCanvasImageToFront(id: number): CanvasImage {
  // The highest number is read in the same transaction that stores the new one. Numbers may have
  // gaps, as just their order matters.
  return inTransaction(transaction => changePlacement(transaction, id, { z: nextZ(transaction) }))
}

/** The picture itself stays in its project. */
export function removeCanvasImage(id: number): void {
  const { changes } = inTransaction(transaction =>
    transaction.delete(libraryCanvasImagesTable).where(eq(libraryCanvasImagesTable.id, id)).run(),
  )
  if (changes === 0) throw libraryItemNotFound('Canvas image', id)
}

function insertCanvasImage(
  transaction: Transaction,
  imageId: number,
  start: CanvasImageStart,
): CanvasImage {
  const image = readLiveImage(transaction, imageId)
  if (start.anchor_shelf_id !== null) assertShelfExists(start.anchor_shelf_id, transaction)
  // The height follows from the width: 240 for an image of 40 by 10 gives 240 / 4 = 60. A very
  // long or flat image can hit the size limit and then loses its exact proportions.
  const placement = transaction
    .insert(libraryCanvasImagesTable)
    .values({
      ...start,
      image_id: imageId,
      height: clampCanvasSize(start.width / aspectRatioOf(image)),
      z: nextZ(transaction),
    })
    .returning()
    .get()
  return toCanvasImage(placement, image)
}

/**
 * An image in the trash counts as not found here. The overview background relies on the same
 * check.
 */
export function readLiveImage(database: DatabaseReader, id: number): ImageRow {
  const image = database
    .select()
    .from(imagesTable)
    .where(and(eq(imagesTable.id, id), isNull(imagesTable.deleted_at)))
    .get()
  if (!image) throw libraryItemNotFound('Image', id)
  return image
}

function changePlacement(
  transaction: Transaction,
  id: number,
  columns: Partial<typeof libraryCanvasImagesTable.$inferInsert>,
): CanvasImage {
  transaction
    .update(libraryCanvasImagesTable)
    .set({ ...columns, updated_at: now })
    .where(eq(libraryCanvasImagesTable.id, id))
    .run()
  // An update that matches no row raises no error, so this read is what detects a wrong id. It
  // doesn't filter out the trash: an unseen picture can still be changed.
  const row = selectPlacements(transaction).where(eq(libraryCanvasImagesTable.id, id)).get()
  if (!row) throw libraryItemNotFound('Canvas image', id)
  return toCanvasImage(row.placement, row.image)
}

function selectPlacements(database: DatabaseReader) {
  return database
    .select({ placement: libraryCanvasImagesTable, image: imagesTable })
    .from(libraryCanvasImagesTable)
    .innerJoin(imagesTable, eq(imagesTable.id, libraryCanvasImagesTable.image_id))
    .$dynamic()
}

/** In front of every picture, those in the trash included. */
function nextZ(database: DatabaseReader): number {
  // On an empty table max gives null, so the first picture gets -1 + 1 = 0.
  const top = database
    .select({ z: max(libraryCanvasImagesTable.z) })
    .from(libraryCanvasImagesTable)
    .get()
  return (top?.z ?? -1) + 1
}

function aspectRatioOf({ width, height }: ImageRow): number {
  return width && height ? width / height : DEFAULT_ASPECT_RATIO
}

function toCanvasImage(placement: Placement, image: ImageRow) {
  const { id, x, y, width, height, frame, z } = placement
  // Any stored anchor but "top" reads as "shelf", and a "top" picture is given out with a null
  // shelf id whatever its row holds.
  const anchor = placement.anchor === 'top' ? 'top' : 'shelf'
  return {
    id,
    imageId: image.id,
    url: image.url,
    thumbnailUrl: image.thumbnail_url,
    naturalAspectRatio: aspectRatioOf(image),
    anchor,
    anchorShelfId: anchor === 'top' ? null : placement.anchor_shelf_id,
    x,
    y,
    width,
    height,
    frame: isCanvasImageFrame(frame) ? frame : ('none' as const),
    z,
  } as const
}
