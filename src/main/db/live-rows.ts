import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'

// Conditions of queries that leave out what is in the trash.

export const isLiveSegmentOf = (projectId: number) =>
  and(eq(segmentsTable.project_id, projectId), isNull(segmentsTable.deleted_at))

export const isLiveConceptOf = (projectId: number) =>
  and(eq(conceptsTable.project_id, projectId), isNull(conceptsTable.deleted_at))

/** Joins a concept to the picture that stands for it. */
export const isDisplayedImage = and(
  eq(imagesTable.id, conceptsTable.displayed_image_id),
  isNull(imagesTable.deleted_at),
)
