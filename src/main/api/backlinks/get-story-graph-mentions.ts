/*
 * Reads, for one project, the pairs of segment and concept that the entity links table records,
 * with the names of both ends and the stored occurrence count. The inner joins drop a link whose
 * segment or concept row is missing. The conditions also drop it when either end has a deletion
 * time or belongs to another project.
 */
import { getDb } from '@main/db/database'
import { conceptsTable } from '@shared/db/schemas/concept'
import { entityLinksTable } from '@shared/db/schemas/search'
import { segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'

/** Which live segment mentions which live concept, over the whole project. */
export function getStoryGraphMentions(projectId: number) {
  return getDb()
    .select({
      segmentId: segmentsTable.id,
      segmentName: segmentsTable.name,
      conceptId: conceptsTable.id,
      conceptName: conceptsTable.name,
      occurrenceCount: entityLinksTable.occurrence_count,
    })
    .from(entityLinksTable)
    .innerJoin(segmentsTable, eq(segmentsTable.id, entityLinksTable.source_id))
    .innerJoin(conceptsTable, eq(conceptsTable.id, entityLinksTable.target_id))
    .where(
      and(
        eq(entityLinksTable.project_id, projectId),
        eq(entityLinksTable.source_type, 'segment'),
        eq(entityLinksTable.target_type, 'concept'),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
        eq(conceptsTable.project_id, projectId),
        isNull(conceptsTable.deleted_at),
      ),
    )
    .all()
}
