/*
 * Suggests concepts that appear in the same segments as a given one and have no relationship with
 * it. One query reads the project's links from segments to concepts, which are grouped by concept
 * and compared in memory with the segments of the given concept. Candidates are then filtered,
 * ranked and cut to the maximum, and only those left cost further queries for their looks and the
 * names and colours of the shared segments.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { entityLinksTable } from '@shared/db/schemas/search'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, asc, eq, isNull, or } from 'drizzle-orm'
import { isProjectServiceEnabled, readLiveConceptIds } from './service-preferences'

const MIN_SHARED_SEGMENTS = 2
const MAX_SUGGESTIONS = 5

/** Concepts that are often mentioned in the same segments as this one, but not yet related to it. */
export function getSegmentOverlapSuggestions(projectId: number, conceptId: number) {
  const isEnabled = isProjectServiceEnabled(projectId, 'segment-overlap')
  // Comes before the early return, so a deleted or foreign concept throws even when the service is
  // off.
  const live = readLiveConceptIds(projectId, [conceptId])
  if (!isEnabled) return []
  const segmentsOf = readMentioningSegments(projectId)
  // A concept that no segment mentions has no group. Its set is then empty, no candidate reaches
  // the minimum, and the result is an empty list.
  const current = new Set(segmentsOf.get(conceptId))
  const related = readRelatedIds(projectId, conceptId)
  // The number of shared segments outranks the proportion: 3 shared of 30 come before 2 shared of
  // 2. The lower id wins a full tie, which keeps the cut at the maximum repeatable.
  return [...segmentsOf]
    .filter(([id]) => id !== conceptId && live.has(id) && !related.has(id))
    .map(([id, segments]) => ({ id, ...overlapOf(current, segments) }))
    .filter(({ sharedSegmentCount }) => sharedSegmentCount >= MIN_SHARED_SEGMENTS)
    .sort(
      (a, b) =>
        b.sharedSegmentCount - a.sharedSegmentCount ||
        b.proportionalOverlap - a.proportionalOverlap ||
        a.id - b.id,
    )
    .slice(0, MAX_SUGGESTIONS)
    .map(({ id, ...overlap }) => ({
      entity: readEntity(id),
      ...overlap,
      ...readSegmentLooks(projectId, overlap.segmentIds),
    }))
}

function overlapOf(current: ReadonlySet<number>, candidate: readonly number[]) {
  const segmentIds = candidate.filter(id => current.has(id))
  const shared = segmentIds.length
  // The proportion is the shared segments over all that mention either concept: with 4 and 3
  // segments and 2 in common, 2 / 5 = 0.4. A listed candidate has at least one segment, so the
  // divisor is never zero.
  return {
    currentSegmentCount: current.size,
    candidateSegmentCount: candidate.length,
    sharedSegmentCount: shared,
    proportionalOverlap: shared / (current.size + candidate.length - shared),
    segmentIds,
  }
}

/** For each mentioned concept, the ids of the live segments that mention it, ascending. */
function readMentioningSegments(projectId: number) {
  const { project_id, source_type, source_id, target_type, target_id } = entityLinksTable
  // Distinct pairs keep repeated links between a segment and a concept from inflating the counts.
  // The type conditions matter as well, because source_id is a segment's id only where source_type
  // says so.
  const links = getDb()
    .selectDistinct({ target_id, source_id })
    .from(entityLinksTable)
    .innerJoin(segmentsTable, eq(segmentsTable.id, source_id))
    .where(
      and(
        eq(project_id, projectId),
        eq(source_type, 'segment'),
        eq(target_type, 'concept'),
        eq(segmentsTable.project_id, projectId),
        isNull(segmentsTable.deleted_at),
      ),
    )
    .orderBy(asc(source_id))
    .all()
  return groupPairs(links.map(link => [link.target_id, link.source_id] as const))
}

function readRelatedIds(projectId: number, conceptId: number): ReadonlySet<number> {
  // The project is checked on the relationship's type, which is why that table is joined.
  const { source_type, source_id, target_type, target_id, type_id, deleted_at } = relationshipsTable
  const rows = getDb()
    .select({ source_id, target_id })
    .from(relationshipsTable)
    .innerJoin(relationshipTypesTable, eq(relationshipTypesTable.id, type_id))
    .where(
      and(
        eq(relationshipTypesTable.project_id, projectId),
        eq(source_type, 'concept'),
        eq(target_type, 'concept'),
        or(eq(source_id, conceptId), eq(target_id, conceptId)),
        isNull(deleted_at),
      ),
    )
    .all()
  // Taking both ends covers either direction. The concept's own id gets in too, but the caller
  // leaves that one out anyway.
  return new Set(rows.flatMap(row => [row.source_id, row.target_id]))
}

function readEntity(id: number) {
  const { name, icon, color, type_id } = conceptsTable
  // The left join keeps a concept that has no type or a deleted one; its type icon and type colour
  // are then null.
  const concept = getDb()
    .select({
      name,
      icon,
      color,
      typeId: type_id,
      typeIcon: entityTypesTable.icon,
      inheritedTypeColor: entityTypesTable.color,
    })
    .from(conceptsTable)
    .leftJoin(
      entityTypesTable,
      and(eq(entityTypesTable.id, type_id), isNull(entityTypesTable.deleted_at)),
    )
    .where(eq(conceptsTable.id, id))
    .get()!
  // The explicit icon follows the spread so that the type's icon can stand in for a missing one.
  // The two colours stay separate fields for the receiver to choose from.
  return { type: 'concept' as const, id, ...concept, icon: concept.icon ?? concept.typeIcon }
}

function readSegmentLooks(projectId: number, ids: readonly number[]) {
  const { id, name, folder_id, editor_background_color } = segmentsTable
  const rows = getDb()
    .select({ id, name, color: editor_background_color, folderColor: foldersTable.color })
    .from(segmentsTable)
    .leftJoin(
      foldersTable,
      and(
        eq(foldersTable.id, folder_id),
        eq(foldersTable.project_id, projectId),
        isNull(foldersTable.deleted_at),
      ),
    )
    .where(isOneOf(id, ids))
    .all()
  // Both objects are keyed by segment id. A folder's colour takes precedence over the segment's
  // own, which is used when there is no live folder in this project or the folder has no colour.
  return {
    segmentNames: Object.fromEntries(rows.map(row => [row.id, row.name])),
    segmentColors: Object.fromEntries(rows.map(row => [row.id, row.folderColor || row.color])),
  }
}
