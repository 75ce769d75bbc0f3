/*
 * Reads and changes the cover of a manuscript, which is an image reference with a focal point and
 * a zoom, kept in columns of the manuscript row. The writing functions load the manuscript first,
 * which throws if it is missing, and pass their columns to writeCover, which also touches the
 * project. Setting and moving a cover then read it back once the transaction is done.
 */
import { getDb, inTransaction, type Transaction } from '@main/db/database'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import { imagesTable } from '@shared/db/schemas/media'
import {
  type CoverPlacement,
  coverFromRow,
  DEFAULT_COVER_PLACEMENT,
  type ManuscriptCover,
} from '@shared/manuscript/cover'
import type { ManuscriptRow } from '@shared/manuscript/records'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { requireManuscript } from './manuscript-row'

/**
 * The left join keeps the manuscript row even without a cover image, with null for the image's
 * name and thumbnail; coverFromRow turns that row into the result. Only an unknown manuscript
 * gives undefined directly.
 */
export function getManuscriptCover(manuscriptId: number): ManuscriptCover | undefined {
  const row = getDb()
    .select({
      imageId: manuscriptsTable.cover_image_id,
      focalX: manuscriptsTable.cover_focal_x,
      focalY: manuscriptsTable.cover_focal_y,
      zoom: manuscriptsTable.cover_zoom,
      imageName: imagesTable.name,
      imageThumbnailUrl: imagesTable.thumbnail_url,
    })
    .from(manuscriptsTable)
    .leftJoin(imagesTable, eq(imagesTable.id, manuscriptsTable.cover_image_id))
    .where(eq(manuscriptsTable.id, manuscriptId))
    .get()
  return row && coverFromRow(row)
}

/** Values that are not given return to their defaults. */
export function setManuscriptCover(
  manuscriptId: number,
  cover: Partial<CoverPlacement> & { readonly imageId: number },
) {
  inTransaction(transaction => {
    const manuscript = requireManuscript(transaction, manuscriptId)
    assertCoverImageReference(transaction, manuscript, cover.imageId)
    // All four columns are written, so a new image does not inherit the placement of the one
    // before. Given an image and a zoom alone, both focal values go back to their defaults.
    writeCover(transaction, manuscript, {
      cover_image_id: cover.imageId,
      cover_focal_x: cover.focalX ?? DEFAULT_COVER_PLACEMENT.focalX,
      cover_focal_y: cover.focalY ?? DEFAULT_COVER_PLACEMENT.focalY,
      cover_zoom: cover.zoom ?? DEFAULT_COVER_PLACEMENT.zoom,
    })
  })
  return getManuscriptCover(manuscriptId)
}

export function updateManuscriptCoverPlacement(
  manuscriptId: number,
  { focalX, focalY, zoom }: Partial<CoverPlacement>,
) {
  inTransaction(transaction => {
    const manuscript = requireManuscript(transaction, manuscriptId)
    if (manuscript.cover_image_id === null) throw new Error('Manuscript cover is not configured')
    // Here a value that is not given is undefined and Drizzle skips its column: a zoom alone
    // leaves the focal point as it is. At least one value must be given, as Drizzle refuses an
    // empty set.
    writeCover(transaction, manuscript, {
      cover_focal_x: focalX,
      cover_focal_y: focalY,
      cover_zoom: zoom,
    })
  })
  return getManuscriptCover(manuscriptId)
}

export function clearManuscriptCover(manuscriptId: number): void {
  // Only the reference is cleared. The focal point and zoom stay in the row until
  // setManuscriptCover overwrites them.
  inTransaction(transaction =>
    writeCover(transaction, requireManuscript(transaction, manuscriptId), { cover_image_id: null }),
  )
}

function assertCoverImageReference(
  transaction: Transaction,
  manuscript: ManuscriptRow,
  imageId: number,
) {
  const image = transaction.select().from(imagesTable).where(eq(imagesTable.id, imageId)).get()
  if (!image) throw new Error(`Image with id ${imageId} not found`)
  if (image.deleted_at) throw new Error(`Image with id ${imageId} is deleted`)
  if (image.project_id !== manuscript.project_id) {
    throw new Error('Image and manuscript must belong to the same project')
  }
}

function writeCover(
  transaction: Transaction,
  { id, project_id }: ManuscriptRow,
  columns: Partial<ManuscriptRow>,
) {
  transaction.update(manuscriptsTable).set(columns).where(eq(manuscriptsTable.id, id)).run()
  touchProjectInDatabase(project_id, transaction)
}
