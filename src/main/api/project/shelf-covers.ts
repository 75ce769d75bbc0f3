import { type DatabaseReader, getDb } from '@main/db/database'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import { imagesTable } from '@shared/db/schemas/media'
import { and, asc, eq, inArray, isNull } from 'drizzle-orm'

/** The picture that a book facing outward shows on its shelf. */
export type ShelfCover = {
  readonly imageId: number
  readonly image: { readonly id: number; readonly name: string; readonly thumbnailUrl: string }
  readonly focalX: number
  readonly focalY: number
  readonly zoom: number
}

/** The cover of each project's first manuscript that has one; projects without a cover are absent. */
export function getProjectShelfCovers(
  projectIds: readonly number[],
  database: DatabaseReader = getDb(),
): ReadonlyMap<number, ShelfCover> {
  const covers = new Map<number, ShelfCover>()
  if (projectIds.length === 0) return covers
  const rows = database
    .select({
      projectId: manuscriptsTable.project_id,
      id: imagesTable.id,
      name: imagesTable.name,
      thumbnailUrl: imagesTable.thumbnail_url,
      focalX: manuscriptsTable.cover_focal_x,
      focalY: manuscriptsTable.cover_focal_y,
      zoom: manuscriptsTable.cover_zoom,
    })
    .from(manuscriptsTable)
    .innerJoin(imagesTable, eq(imagesTable.id, manuscriptsTable.cover_image_id))
    .where(
      and(inArray(manuscriptsTable.project_id, [...projectIds]), isNull(imagesTable.deleted_at)),
    )
    .orderBy(asc(manuscriptsTable.position), asc(manuscriptsTable.id))
    .all()
  for (const { projectId, id, name, thumbnailUrl, ...focus } of rows) {
    if (covers.has(projectId) || !name || !thumbnailUrl) continue
    covers.set(projectId, { imageId: id, image: { id, name, thumbnailUrl }, ...focus })
  }
  return covers
}
