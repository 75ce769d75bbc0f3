/*
 * Finds the link rows that point at one target and joins them to the names, icons and colours of
 * their sources. The rows are read first, then each kind of source in one call for all its ids, so
 * the number of reads doesn't grow with the number of links.
 */
import { getDb } from '@main/db/database'
import { entityLinksTable } from '@shared/db/schemas/search'
import { and, eq, sql } from 'drizzle-orm'
import { readLinkedConcepts, readLinkedNotes, readLinkedSegments } from './linked-entities'

/** The live documents that link to something, with the words around the link. */
export function getBacklinks(projectId: number, targetType: string, targetId: number) {
  const links = getDb()
    .select()
    .from(entityLinksTable)
    .where(
      and(
        eq(entityLinksTable.project_id, projectId),
        sql`${entityLinksTable.target_type} = ${targetType}`,
        eq(entityLinksTable.target_id, targetId),
      ),
    )
    .all()
  const idsOf = (type: string) =>
    links.filter(link => link.source_type === type).map(link => link.source_id)
  const sources = {
    concept: readLinkedConcepts(projectId, idsOf('concept')),
    segment: readLinkedSegments(projectId, idsOf('segment')),
    note: readLinkedNotes(projectId, idsOf('note')),
  }
  // A link whose source was not found is dropped, which is how trashed documents disappear. A
  // count of 0 or null is shown as 1, since the row itself proves a link.
  return links.flatMap(link => {
    const source = sources[link.source_type]?.get(link.source_id)
    if (!source) return []
    return {
      sourceType: link.source_type,
      sourceId: link.source_id,
      sourceName: source.name,
      sourceIcon: source.icon,
      sourceTypeColor: source.typeColor,
      sourceInheritedTypeColor: source.inheritedTypeColor,
      context: link.context ?? '',
      occurrenceCount: link.occurrence_count || 1,
    }
  })
}
