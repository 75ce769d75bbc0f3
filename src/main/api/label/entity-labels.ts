import { getDb } from '@main/db/database'
import {
  entityLabelsJunctionTable,
  labelScopesJunctionTable,
  labelsTable,
} from '@shared/db/schemas/label'
import { and, asc, eq, isNull } from 'drizzle-orm'

type LabelRow = typeof labelsTable.$inferSelect
type LabelScope = (typeof labelScopesJunctionTable.$inferSelect)['scope']
type LabelledKind = (typeof entityLabelsJunctionTable.$inferSelect)['entity_type']

export type LabelRecord = LabelRow & {
  readonly scopes: readonly LabelScope[]
  /** The scopes in one text, joined by commas. */
  readonly scope: string
}

/** A label on an entity; `id` is the assignment's own. */
export type LabelAssignment = { readonly id: number; readonly label: LabelRecord }

/** The live labels of a project by id. A label without scopes is meant for everything. */
export function getLabelRecords(projectId: number): ReadonlyMap<number, LabelRecord> {
  const rows = getDb()
    .select({ label: labelsTable, scope: labelScopesJunctionTable.scope })
    .from(labelsTable)
    .leftJoin(labelScopesJunctionTable, eq(labelScopesJunctionTable.label_id, labelsTable.id))
    .where(and(eq(labelsTable.project_id, projectId), isNull(labelsTable.deleted_at)))
    .orderBy(asc(labelScopesJunctionTable.id))
    .all()
  const records = new Map<number, LabelRecord>()
  for (const { label, scope } of rows) {
    const scopes = [...(records.get(label.id)?.scopes ?? []), scope ?? 'unscoped']
    records.set(label.id, { ...label, scopes, scope: scopes.join(',') })
  }
  return records
}

/** The labels on every segment, folder, note … of a project, by the id of what they are on. */
export function getLabelsForEntities(
  projectId: number,
  kind: LabelledKind,
  labels = getLabelRecords(projectId),
): ReadonlyMap<number, readonly LabelAssignment[]> {
  const assignments = getDb()
    .select({
      id: entityLabelsJunctionTable.id,
      entityId: entityLabelsJunctionTable.entity_id,
      labelId: entityLabelsJunctionTable.label_id,
    })
    .from(entityLabelsJunctionTable)
    .innerJoin(labelsTable, eq(labelsTable.id, entityLabelsJunctionTable.label_id))
    .where(
      and(eq(entityLabelsJunctionTable.entity_type, kind), eq(labelsTable.project_id, projectId)),
    )
    .orderBy(
      asc(entityLabelsJunctionTable.entity_id),
      asc(entityLabelsJunctionTable.position),
      asc(entityLabelsJunctionTable.created_at),
      asc(entityLabelsJunctionTable.id),
    )
    .all()
  const byEntity = new Map<number, LabelAssignment[]>()
  for (const { id, entityId, labelId } of assignments) {
    const label = labels.get(labelId)
    if (!label) continue
    const known = byEntity.get(entityId)
    if (known) known.push({ id, label })
    else byEntity.set(entityId, [{ id, label }])
  }
  return byEntity
}
