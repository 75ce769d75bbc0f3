/*
 * Resolves image URLs to image ids for the extraction of links. The project's images are read in
 * one query on the first request and kept for the life of the lookup, so images added later are
 * not seen by it.
 */
import type { DatabaseReader } from '@main/db/database'
import { imagesTable } from '@shared/db/schemas/media'
import { and, eq, isNull } from 'drizzle-orm'
import type { ImageIdLookup } from './extract-entity-links'

/** Finds a project's images by their URLs, and reads them only when it is first asked. */
export function lazyImageIdByUrl(database: DatabaseReader, projectId: number): ImageIdLookup {
  let ids: ReadonlyMap<string, number> | undefined
  return {
    get: url => {
      // An empty result is remembered as well, so a project without images is queried once.
      ids ??= loadImageIdByUrl(database, projectId)
      return ids.get(url)
    },
  }
}

function loadImageIdByUrl(database: DatabaseReader, projectId: number): Map<string, number> {
  const images = database
    .select({ id: imagesTable.id, url: imagesTable.url, thumbnail: imagesTable.thumbnail_url })
    .from(imagesTable)
    .where(and(eq(imagesTable.project_id, projectId), isNull(imagesTable.deleted_at)))
    .all()
  // The full picture and its thumbnail lead to the same id.
  return new Map(
    images.flatMap(({ id, url, thumbnail }): [string, number][] =>
      thumbnail
        ? [
            [url, id],
            [thumbnail, id],
          ]
        : [[url, id]],
    ),
  )
}
