import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { entityLabelsJunctionTable as assignments, labelsTable } from '@shared/db/schemas/label'
import type { EntityLabelRecord, LabelRecord } from '@shared/labels/label-record'
import type { LabelledEntityType } from '@shared/labels/label-scopes'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, asc, eq, isNull, type SQL, sql } from 'drizzle-orm'
import { getLabelRecords, readLabelRecords } from './label-records'

/** A label on an entity; `id` is the assignment's own. */
export type LabelAssignment = { readonly id: number; readonly label: LabelRecord }

const entityOrder = [asc(assignments.position), asc(assignments.created_at), asc(assignments.id)]

/** The labels on every segment, folder, note … of a project, by the id of what they are on. */
export function getLabelsForEntities(
  projectId: number,
  kind: LabelledEntityType,
  labels = getLabelRecords(projectId),
): ReadonlyMap<number, readonly LabelAssignment[]> {
  const rows = getDb()
    .select({ id: assignments.id, entityId: assignments.entity_id, labelId: assignments.label_id })
    .from(assignments)
    .where(
      and(eq(assignments.entity_type, kind), isOneOf(assignments.label_id, [...labels.keys()])),
    )
    .orderBy(asc(assignments.entity_id), ...entityOrder)
    .all()
  return groupPairs(
    rows.map(({ id, entityId, labelId }) => [entityId, { id, label: labels.get(labelId)! }]),
  )
}

export function getEntityLabels(entityType: string, entityId: number): EntityLabelRecord[] {
  return readAssignments(entityType, entityId).map(({ id, label }) => {
    const { name, color, description, scopes, scope } = label
    return {
      id,
      label_id: label.id,
      label: { id: label.id, name, color, description, scopes, scope },
    }
  })
}

const isLive = isNull(labelsTable.deleted_at)

/** The live labels of one entity, in its order. */
export const readAssignments = (entityType: string, entityId: number) =>
  readAllAssignments(entityType, entityId, isLive)

/** The same, and between them those in the trash. */
export function readAllAssignments(
  entityType: string,
  entityId: number,
  condition?: SQL,
): LabelAssignment[] {
  const rows = getDb()
    .select({ id: assignments.id, labelId: assignments.label_id })
    .from(assignments)
    .where(isOnEntity(entityType, entityId))
    .orderBy(...entityOrder)
    .all()
  const labelIds = rows.map(({ labelId }) => labelId)
  const labels = readLabelRecords(and(isOneOf(labelsTable.id, labelIds), condition))
  return rows.flatMap(({ id, labelId }) => {
    const label = labels.get(labelId)
    return label ? [{ id, label }] : []
  })
}

export const isOnEntity = (entityType: string, entityId: number) =>
  and(sql`${assignments.entity_type} = ${entityType}`, eq(assignments.entity_id, entityId))
