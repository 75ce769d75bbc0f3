import { getDb } from '@main/db/database'
import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { asc, count, eq, isNull } from 'drizzle-orm'
import { logProjectAction } from './action-log'
import { toProjectRecord } from './project-record'
import { getProjectShelfCovers } from './shelf-covers'

/** The books of the library in their order. The number of statements doesn't grow with the books. */
export function getAllProjects() {
  return logProjectAction('getAll', {}, () => {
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
  const position = isArchive ? projectsTable.archive_position : projectsTable.library_position
  const rows = getDb()
    .select({ project: projectsTable, banner_image: imagesTable })
    .from(projectsTable)
    .leftJoin(imagesTable, eq(imagesTable.id, projectsTable.banner_image_id))
    .where(eq(projectsTable.archived, isArchive ? 1 : 0))
    .orderBy(asc(position), asc(projectsTable.id))
    .all()
  const covers = getProjectShelfCovers(rows.map(({ project }) => project.id))
  return rows.map(({ project, banner_image }) => ({
    ...toProjectRecord(project),
    banner_image,
    shelf_cover: covers.get(project.id) ?? null,
  }))
}

function countLiveRows(table: typeof segmentsTable | typeof conceptsTable) {
  const rows = getDb()
    .select({ projectId: table.project_id, total: count() })
    .from(table)
    .where(isNull(table.deleted_at))
    .groupBy(table.project_id)
    .all()
  return new Map(rows.map(({ projectId, total }) => [projectId, total]))
}
