/*
 * Lists the projects of the library or of the archive, with banner and shelf cover attached.
 * Pictures, covers and counts are fetched for the whole list at once and then looked up in maps by
 * id. Both lists share one reader, and the library adds its counts of segments and concepts on
 * top.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { readRows } from '@main/db/read-rows'
import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { asc, count, eq, isNull } from 'drizzle-orm'
import { logProjectAction } from './action-log'
import type { ImageRow } from './get-project'
import { type ProjectRow, toProjectRecord } from './project-record'
import { getProjectShelfCovers } from './shelf-covers'

/** The books of the library in their order. The number of statements doesn't grow with the books. */
export function getAllProjects() {
  return logProjectAction('getAll', {}, () => {
    // A project without live rows has no group in the result and so no entry in the map, hence the
    // 0 below.
    const segmentCounts = countLiveRows(segmentsTable)
    const conceptCounts = countLiveRows(conceptsTable)
    return listProjects('library').map(project => ({
      ...project,
      segmentCount: segmentCounts.get(project.id) ?? 0,
      conceptCount: conceptCounts.get(project.id) ?? 0,
    }))
  })
}

export function getArchivedProjects() {
  return logProjectAction('getArchivedProjects', {}, () => listProjects('archive'))
}

function listProjects(place: 'library' | 'archive') {
  const isArchive = place === 'archive'
  // Each place has its own position column. Projects with equal positions are ordered by id, which
  // keeps the list the same from one call to the next.
  const position = isArchive ? projectsTable.archive_position : projectsTable.library_position
  const isListed = eq(projectsTable.archived, isArchive ? 1 : 0)
  const projects = readRows(
    projectsTable,
    getDb()
      .select()
      .from(projectsTable)
      .where(isListed)
      .orderBy(asc(position), asc(projectsTable.id)),
  )
  const banners = getBanners(projects)
  const covers = getProjectShelfCovers(projects.map(({ id }) => id))
  return projects.map(project => ({
    ...toProjectRecord(project),
    banner_image: banners.get(project.banner_image_id) ?? null,
    shelf_cover: covers.get(project.id) ?? null,
  }))
}

/** In a query of their own: few projects have a banner, and a join reads its columns for all of them. */
function getBanners(projects: readonly ProjectRow[]) {
  // The empty array makes flatMap drop projects without a banner: 7, null and 9 become 7 and 9.
  const ids = projects.flatMap(project => project.banner_image_id ?? [])
  const query = getDb().select().from(imagesTable).where(isOneOf(imagesTable.id, ids))
  // The key type admits null so that a project's banner_image_id can be looked up as it is. No row
  // has that key, so the lookup gives undefined, which the caller turns into null.
  return new Map<number | null, ImageRow>(readRows(imagesTable, query).map(row => [row.id, row]))
}

function countLiveRows(table: typeof segmentsTable | typeof conceptsTable) {
  // Rows with a deleted_at are left out, so items in the trash don't count.
  const rows = getDb()
    .select({ projectId: table.project_id, total: count() })
    .from(table)
    .where(isNull(table.deleted_at))
    .groupBy(table.project_id)
    .all()
  return new Map(rows.map(({ projectId, total }) => [projectId, total]))
}
