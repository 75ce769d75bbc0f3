/*
 * Finds the picture that stands for each project on the shelf. One query fetches the candidates of
 * all the given projects, already sorted, and a loop keeps the first usable one of each. The join
 * drops manuscripts that have no cover, and pictures in the trash are left out.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import { imagesTable } from '@shared/db/schemas/media'
import { coverFromRow, type ManuscriptCover } from '@shared/manuscript/cover'
import { and, asc, eq, isNull } from 'drizzle-orm'

/** The cover of each project's first manuscript that has one; projects without a cover are absent. */
export function getProjectShelfCovers(
  projectIds: readonly number[],
): ReadonlyMap<number, ManuscriptCover> {
  const covers = new Map<number, ManuscriptCover>()
  const rows = getDb()
    .select({
      projectId: manuscriptsTable.project_id,
      imageId: imagesTable.id,
      imageName: imagesTable.name,
      imageThumbnailUrl: imagesTable.thumbnail_url,
      focalX: manuscriptsTable.cover_focal_x,
      focalY: manuscriptsTable.cover_focal_y,
      zoom: manuscriptsTable.cover_zoom,
    })
    .from(manuscriptsTable)
    .innerJoin(imagesTable, eq(imagesTable.id, manuscriptsTable.cover_image_id))
    .where(and(isOneOf(manuscriptsTable.project_id, projectIds), isNull(imagesTable.deleted_at)))
    .orderBy(asc(manuscriptsTable.position), asc(manuscriptsTable.id))
    .all()
  for (const { projectId, ...row } of rows) {
    const cover = coverFromRow(row)
    // Rows come by position, then ID, so the first cover wins. A row that yields none doesn't
    // claim the place.
    if (cover && !covers.has(projectId)) covers.set(projectId, cover)
  }
  return covers
}
