/*
 * Reads a single project with its three pictures in one query and shapes it for the callers. The
 * logged, asynchronous entry wraps the synchronous reader, which can also be handed another
 * database reader, such as one that is already in use. A project that isn't found ends in an
 * error, not in null.
 */
import { type DatabaseReader, getDb } from '@main/db/database'
import { isFinishedProject } from '@main/db/live-rows'
import { debugLogger } from '@main/utils/logger'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { notFound } from '@shared/utils/not-found'
import { eq } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { logProjectAction } from './action-log'
import { type ProjectRecord, toProjectRecord } from './project-record'

export type ImageRow = typeof imagesTable.$inferSelect

export type ProjectWithImages = {
  readonly projects: ProjectRecord & {
    readonly banner_image: ImageRow | null
    readonly graph_image: ImageRow | null
    readonly chronology_image: ImageRow | null
  }
  readonly images: ImageRow | null
}

export function getProjectById(id: number): Promise<ProjectWithImages> {
  return logProjectAction('getById', { projectId: id }, () => readProject(id))
}

export function readProject(id: number, database: DatabaseReader = getDb()): ProjectWithImages {
  // The images table is joined three times, so two of the joins need a name of their own to be
  // told apart.
  const graphImage = alias(imagesTable, 'graph_image')
  const chronologyImage = alias(imagesTable, 'chronology_image')
  // Left joins keep a project without pictures in the result; the missing ones come back as null.
  const row = database
    .select({
      project: projectsTable,
      banner: imagesTable,
      graph: graphImage,
      chronology: chronologyImage,
    })
    .from(projectsTable)
    .leftJoin(imagesTable, eq(imagesTable.id, projectsTable.banner_image_id))
    .leftJoin(graphImage, eq(graphImage.id, projectsTable.graph_image_id))
    .leftJoin(chronologyImage, eq(chronologyImage.id, projectsTable.chronology_image_id))
    .where(isFinishedProject(id))
    .get()
  if (!row) {
    const details = { action: 'getById', projectId: id }
    debugLogger.database('warn', 'Project action returned no project', details)
    throw projectNotFound(id)
  }
  const projects = {
    ...toProjectRecord(row.project),
    banner_image: row.banner,
    graph_image: row.graph,
    chronology_image: row.chronology,
  }
  // The banner is given twice, inside the project and as images, as the result type demands.
  return { projects, images: row.banner }
}

/**
 * Builds the error without throwing it, so the caller has to write throw.
 */
export function projectNotFound(id: number): Error {
  return notFound(`Project with id ${id}`)
}
