/*
 * Loads one segment for its editor by merging the row, the document of a branch, the colour of its
 * folder and its reference images. Two prepared queries take the id as a placeholder and leave out
 * trashed segments and trashed images. The error for a missing segment is built here for other
 * callers as well.
 */
import { getDb } from '@main/db/database'
import { preparedQuery } from '@main/db/prepared-query'
import { openDocument } from '@main/document-history/opened-branch'
import { imagesTable } from '@shared/db/schemas/media'
import { foldersTable, segmentImagesTable, segmentsTable } from '@shared/db/schemas/segment'
import { notFound } from '@shared/utils/not-found'
import { and, asc, eq, getTableColumns, isNull, sql } from 'drizzle-orm'

/** A segment as its editor opens it: on the branch asked for, or else on the primary one. */
export function getSegmentById(id: number, branchId?: number) {
  const row = liveSegment(getDb()).get({ id })
  if (!row) throw segmentNotFound(id)
  const { segment, folderColor } = row
  // The opened document is spread after the row, so where both have a field the branch's value
  // wins.
  return {
    ...segment,
    ...openDocument({ type: 'segment', id }, segment, branchId),
    folderColor,
    reference_images: referenceImages(getDb()).all({ id }),
  }
}

/**
 * The left join keeps a segment that lies in no folder; its folderColor is then null.
 */
const liveSegment = preparedQuery(database =>
  database
    .select({ segment: segmentsTable, folderColor: foldersTable.color })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(and(eq(segmentsTable.id, sql.placeholder('id')), isNull(segmentsTable.deleted_at))),
)

/**
 * A trashed image is skipped although its attachment row may still exist.
 */
const referenceImages = preparedQuery(database =>
  database
    .select(getTableColumns(imagesTable))
    .from(segmentImagesTable)
    .innerJoin(imagesTable, eq(imagesTable.id, segmentImagesTable.image_id))
    .where(
      and(eq(segmentImagesTable.segment_id, sql.placeholder('id')), isNull(imagesTable.deleted_at)),
    )
    .orderBy(asc(segmentImagesTable.position)),
)

export function segmentNotFound(id: number): Error {
  return notFound(`Segment with id ${id}`)
}
