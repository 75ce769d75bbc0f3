/*
 * Reads one live folder for display, joined with its banner image and followed by a second query
 * for its segments. Trashed folders and segments are left out, and a folder that is missing or
 * trashed ends in the same error.
 */
import { getDb } from '@main/db/database'
import { deserializeDocument } from '@shared/content/repair-document'
import { imagesTable } from '@shared/db/schemas/media'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { notFound } from '@shared/utils/not-found'
import { and, asc, eq, isNull } from 'drizzle-orm'

/** A folder as its page shows it, with the segments that lie directly in it. */
export function getFolderById(id: number) {
  // The left join keeps a folder without a banner; its `banner_image` is then null.
  const row = getDb()
    .select({ folder: foldersTable, banner_image: imagesTable })
    .from(foldersTable)
    .leftJoin(imagesTable, eq(imagesTable.id, foldersTable.banner_image_id))
    .where(and(eq(foldersTable.id, id), isNull(foldersTable.deleted_at)))
    .get()
  if (!row) throw folderNotFound(id)
  return {
    ...row.folder,
    description: deserializeDocument(row.folder.description),
    banner_image: row.banner_image,
    segments: readSegmentsInFolder(id),
  }
}

function readSegmentsInFolder(folderId: number) {
  // Only direct children match, as `folder_id` is compared with this one id. Their times leave as
  // ISO strings, not as `Date` objects.
  return getDb()
    .select({
      id: segmentsTable.id,
      name: segmentsTable.name,
      created_at: segmentsTable.created_at,
      updated_at: segmentsTable.updated_at,
    })
    .from(segmentsTable)
    .where(and(eq(segmentsTable.folder_id, folderId), isNull(segmentsTable.deleted_at)))
    .orderBy(asc(segmentsTable.position))
    .all()
    .map(({ created_at, updated_at, ...segment }) => ({
      ...segment,
      created_at: created_at.toISOString(),
      updated_at: updated_at.toISOString(),
    }))
}

/**
 * Builds the error without throwing it, so that callers write `throw` themselves and TypeScript
 * narrows the row after the check.
 */
export function folderNotFound(id: number): Error {
  return notFound(`Folder with id ${id}`)
}
