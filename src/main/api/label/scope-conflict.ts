import type { DatabaseReader } from '@main/db/database'
import { entityLabelsJunctionTable as assignments } from '@shared/db/schemas/label'
import {
  LABEL_SCOPE_CONFLICT_CODE,
  LABEL_SCOPE_CONFLICT_SAMPLE_LIMIT,
  type LabelScopeConflict,
} from '@shared/labels/label-scope-conflict'
import { LABEL_ASSIGNABLE_ENTITY_TYPES } from '@shared/labels/label-scopes'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, asc, eq, notInArray } from 'drizzle-orm'

/**
 * Scopes forbid no assignment, so only assignments on entity types that cannot carry labels
 * conflict. Those types have no names to look up.
 */
export function getScopeConflictDetails(database: DatabaseReader, labelId: number) {
  const rows = database
    .select()
    .from(assignments)
    .where(
      and(
        eq(assignments.label_id, labelId),
        notInArray(assignments.entity_type, [...LABEL_ASSIGNABLE_ENTITY_TYPES]),
      ),
    )
    .orderBy(asc(assignments.entity_type), asc(assignments.id))
    .all()
  const names = groupPairs(rows.map(row => [row.entity_type, `Entity #${row.entity_id}`]))
  const conflict: LabelScopeConflict = {
    code: LABEL_SCOPE_CONFLICT_CODE,
    totalAffected: rows.length,
    conflicts: [...names].map(([entityType, all]) => ({
      entityType,
      entityTypeLabel: entityType,
      count: all.length,
      sampleNames: all.slice(0, LABEL_SCOPE_CONFLICT_SAMPLE_LIMIT),
    })),
  }
  return { conflict, assignmentIds: rows.map(({ id }) => id) }
}
