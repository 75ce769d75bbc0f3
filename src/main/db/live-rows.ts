import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull, ne, type Placeholder, type SQL, type SQLWrapper, sql } from 'drizzle-orm'

// Conditions of queries that leave out what is in the trash, and books that are half there.

/**
 * `archived` of a book that is still being copied or deleted. It stands neither in the library nor in the
 * archive, so nobody sees half of it.
 */
export const UNFINISHED = 2

/** The book with this id, unless it is unfinished. */
export const isFinishedProject = (id: number) =>
  and(eq(projectsTable.id, id), ne(projectsTable.archived, UNFINISHED))

/** For queries over the rows of all books. */
export const isOfFinishedProject = (projectId: SQLWrapper) =>
  sql`${projectId} NOT IN (SELECT id FROM projects WHERE archived = ${UNFINISHED})`

export const isLiveSegmentOf = (projectId: number | Placeholder) =>
  and(eq(segmentsTable.project_id, projectId), isNull(segmentsTable.deleted_at))

export const isLiveConceptOf = (projectId: number | Placeholder) =>
  and(eq(conceptsTable.project_id, projectId), isNull(conceptsTable.deleted_at))

/** Leaves out rows that belong to something in the trash, for tables whose rows belong to several kinds. */
export const isOfLiveOwner = (type: SQLWrapper, id: SQLWrapper): SQL => {
  const isLiveIn = (table: string) =>
    sql`${id} NOT IN (SELECT id FROM ${sql.identifier(table)} WHERE deleted_at IS NOT NULL)`
  return sql`CASE ${type}
    WHEN 'segment' THEN ${isLiveIn('segments')}
    WHEN 'concept' THEN ${isLiveIn('concepts')}
    WHEN 'folder' THEN ${isLiveIn('folders')}
    WHEN 'note' THEN ${isLiveIn('notes')}
    WHEN 'image' THEN ${isLiveIn('images')}
    ELSE TRUE
  END`
}

/** Joins a concept to the picture that stands for it. */
export const isDisplayedImage = and(
  eq(imagesTable.id, conceptsTable.displayed_image_id),
  isNull(imagesTable.deleted_at),
)
