/*
 * Inserts single rows into the open workspace and returns them as stored, with the id and defaults
 * that the database filled in. They go through `getDb()`, so a workspace must be open first. Given
 * values are spread last and win over the defaults.
 */
import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { getDb } from '../database'

/** Rows with only what the table demands; a test names what it is about. */
export const insertProject = (values: Partial<typeof projectsTable.$inferInsert> = {}) =>
  getDb()
    .insert(projectsTable)
    .values({ name: 'The Lighthouse', ...values })
    .returning()
    .get()

/**
 * As `values` come last, a `project_id` among them would replace the argument.
 */
export const insertSegment = (
  project_id: number,
  values: Partial<typeof segmentsTable.$inferInsert> = {},
) =>
  getDb()
    .insert(segmentsTable)
    .values({ project_id, name: 'Chapter One', ...values })
    .returning()
    .get()

export const insertConcept = (
  project_id: number,
  values: Partial<typeof conceptsTable.$inferInsert> = {},
) =>
  getDb()
    .insert(conceptsTable)
    .values({ project_id, name: 'Mara', ...values })
    .returning()
    .get()

/**
 * The addresses are only text in the row; no picture is written anywhere.
 */
export const insertImage = (
  project_id: number,
  values: Partial<typeof imagesTable.$inferInsert> = {},
) =>
  getDb()
    .insert(imagesTable)
    .values({
      project_id,
      name: 'Map',
      url: 'uploaded-image://map',
      thumbnail_url: 'uploaded-image://map-small',
      file_name: 'map.png',
      ...values,
    })
    .returning()
    .get()
