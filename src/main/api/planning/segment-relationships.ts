/*
 * Reads the relationships that touch a set of segments and arranges those between two of them by
 * segment. The query takes a relationship when either end is in the set, so the other end may be a
 * concept or a segment outside it. The second step is stricter and wants both ends in the set,
 * which is why its lists can hold fewer relationships than were read.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { relationshipsTable, relationshipTypesTable } from '@shared/db/schemas/relationship'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, isNull, or } from 'drizzle-orm'

export type SegmentRelationship = ReturnType<typeof getSegmentRelationships>[number]

/** The live relationships that have one of the segments at an end. */
export function getSegmentRelationships(segmentIds: readonly number[]) {
  const { source_type, source_id, target_type, target_id } = relationshipsTable
  // One row per relationship even when both ends match, since the two cases are joined by `or`.
  // Only the relationship is checked for deletion, not what lies at its ends.
  return getDb()
    .select({
      id: relationshipsTable.id,
      source_type,
      source_id,
      target_type,
      target_id,
      type: {
        id: relationshipTypesTable.id,
        name: relationshipTypesTable.name,
        icon: relationshipTypesTable.icon,
        color: relationshipTypesTable.color,
        source_label: relationshipTypesTable.source_label,
        target_label: relationshipTypesTable.target_label,
      },
    })
    .from(relationshipsTable)
    .innerJoin(relationshipTypesTable, eq(relationshipTypesTable.id, relationshipsTable.type_id))
    .where(
      and(
        isNull(relationshipsTable.deleted_at),
        or(
          and(eq(source_type, 'segment'), isOneOf(source_id, segmentIds)),
          and(eq(target_type, 'segment'), isOneOf(target_id, segmentIds)),
        ),
      ),
    )
    .all()
}

export type RelatedSegment = {
  readonly relationship_id: number
  readonly relationship_name: string
  readonly relationship_icon: string | null
  readonly relationship_color: string | null
  readonly source_segment_id: number
  readonly target_segment_id: number
}

/** The relationships between two of the segments, listed at both ends. */
export function getRelatedSegmentsBySegment(
  segmentIds: readonly number[],
  relationships: readonly SegmentRelationship[],
): ReadonlyMap<number, readonly RelatedSegment[]> {
  // A segment outside the list, such as one kept out of the outline, would have nothing in the
  // plan to point to.
  const shown = new Set(segmentIds)
  return groupPairs(
    relationships
      .filter(
        ({ source_type, source_id, target_type, target_id }) =>
          source_type === 'segment' &&
          target_type === 'segment' &&
          shown.has(source_id) &&
          shown.has(target_id),
      )
      .flatMap(({ id, source_id, target_id, type }) => {
        const related = {
          relationship_id: id,
          relationship_name: type.name,
          relationship_icon: type.icon,
          relationship_color: type.color,
          source_segment_id: source_id,
          target_segment_id: target_id,
        }
        // The set folds a relationship of a segment with itself into one end: 4 to 9 is listed
        // under 4 and under 9, but 4 to 4 once. Both ends share the same object.
        return [...new Set([source_id, target_id])].map(end => [end, related] as const)
      }),
  )
}
