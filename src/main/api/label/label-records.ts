import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isOfLiveOwner } from '@main/db/live-rows'
import {
  entityLabelsJunctionTable,
  labelScopesJunctionTable,
  labelsTable,
} from '@shared/db/schemas/label'
import type { LabelRecord } from '@shared/labels/label-record'
import { normalizeLabelScopes } from '@shared/labels/label-scopes'
import { firstFree } from '@shared/utils/first-free'
import { isSameName } from '@shared/utils/same-name'
import { and, asc, count, eq, isNull, type SQL } from 'drizzle-orm'

export type LabelScopeFilter = string | readonly string[] | null | undefined

/** Labels with their scopes by id, in the project's order. One without scope rows is unscoped. */
export function readLabelRecords(condition: SQL | undefined): ReadonlyMap<number, LabelRecord> {
  const rows = getDb()
    .select({ label: labelsTable, scope: labelScopesJunctionTable.scope })
    .from(labelsTable)
    .leftJoin(labelScopesJunctionTable, eq(labelScopesJunctionTable.label_id, labelsTable.id))
    .where(condition)
    .orderBy(
      asc(labelsTable.position),
      asc(labelsTable.created_at),
      asc(labelsTable.id),
      asc(labelScopesJunctionTable.id),
    )
    .all()
  const records = new Map<number, LabelRecord>()
  for (const { label, scope } of rows) {
    const known = records.get(label.id)?.scopes ?? []
    const scopes = [...new Set([...known, ...normalizeLabelScopes(scope)])]
    records.set(label.id, { ...label, scopes, scope: scopes.join(',') })
  }
  return records
}

/** The live labels of a project. */
export const getLabelRecords = (projectId: number) =>
  readLabelRecords(and(eq(labelsTable.project_id, projectId), isNull(labelsTable.deleted_at)))

/** The same, and between them those in the trash. */
export const getAllLabels = (projectId: number) => [
  ...readLabelRecords(eq(labelsTable.project_id, projectId)).values(),
]

/** Also finds a label in the trash. */
export const findLabel = (id: number) => readLabelRecords(eq(labelsTable.id, id)).get(id)

/** Labels in the trash hold no name. */
export const isLabelNameTaken = (projectId: number, name: string, exceptId?: number) =>
  getProjectLabels(projectId).some(label => label.id !== exceptId && isSameName(label.name, name))

/** The name under which a label comes back: another one may have been given its own meanwhile. */
export const freeLabelName = ({
  id,
  project_id,
  name,
}: Pick<LabelRecord, 'id' | 'project_id' | 'name'>) =>
  firstFree(
    name,
    name => isLabelNameTaken(project_id, name, id),
    number => `${name} (${number})`,
  )

/** Unscoped labels pass every filter. */
export function getProjectLabels(projectId: number, scope?: LabelScopeFilter): LabelRecord[] {
  const labels = [...getLabelRecords(projectId).values()]
  if (!scope) return labels
  const wanted = new Set(['unscoped', ...normalizeLabelScopes(scope)])
  return labels.filter(label => label.scopes.some(each => wanted.has(each)))
}

/** Labels that nothing carries are left out; what is in the trash carries none. */
export function getProjectLabelUsage(projectId: number, scope?: LabelScopeFilter) {
  const ids = getProjectLabels(projectId, scope).map(({ id }) => id)
  const { label_id, entity_type, entity_id } = entityLabelsJunctionTable
  return getDb()
    .select({ label_id, usage_count: count() })
    .from(entityLabelsJunctionTable)
    .where(and(isOneOf(label_id, ids), isOfLiveOwner(entity_type, entity_id)))
    .groupBy(label_id)
    .all()
}
