import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { projectBlocksTable } from '@shared/db/schemas/block'
import { conceptsTable } from '@shared/db/schemas/concept'
import { entityLabelsJunctionTable as assignments } from '@shared/db/schemas/label'
import { imagesTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { isAssignableEntityType, type LabelledEntityType } from '@shared/labels/label-scopes'
import { isKanbanEntityType } from '@shared/planning/kanban-board'
import { putFirst } from '@shared/utils/put-first'
import { reorderVisible } from '@shared/utils/reorder-visible'
import { and, eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getEntityLabels, isOnEntity, readAllAssignments, readAssignments } from './entity-labels'
import { findLabel } from './label-records'

type Entity = { readonly entityType: string; readonly entityId: number }
type EntityLabel = Entity & { readonly labelId: number }

const entityTables = {
  concept: conceptsTable,
  segment: segmentsTable,
  folder: foldersTable,
  note: notesTable,
  block: projectBlocksTable,
  image: imagesTable,
}

/** The label takes the place that the project's order suggests among the entity's others. */
export function addEntityLabel({ entityType, entityId, labelId }: EntityLabel) {
  return inTransaction(transaction => {
    const label = findLabel(labelId)
    if (!label || label.deleted_at) throw new Error('Tag not found or deleted')
    assertAssignable(entityType, 'assignment')
    if (isKanbanEntityType(entityType) && label.scopes.includes('kanban')) {
      removeOtherKanbanLabels(transaction, { entityType, entityId, labelId })
    }
    attachLabel(transaction, entityType, entityId, labelId)
    const carried = readAllAssignments(entityType, entityId)
    const own = carried.find(each => each.label.id === labelId)!
    const others = carried.filter(each => each !== own)
    const index = others.filter(each => each.label.position < label.position).length
    writePositions(transaction, others.toSpliced(index, 0, own))
    touchProjectOfEntity(transaction, { entityType, entityId })
    return transaction.select().from(assignments).where(eq(assignments.id, own.id)).get()!
  })
}

export function removeEntityLabel({ entityType, entityId, labelId }: EntityLabel): EntityLabel {
  inTransaction(transaction => {
    transaction
      .delete(assignments)
      .where(and(isOnEntity(entityType, entityId), eq(assignments.label_id, labelId)))
      .run()
    touchProjectOfEntity(transaction, { entityType, entityId })
  })
  return { entityType, entityId, labelId }
}

/** Labels that the list does not name follow in their current order. */
export function reorderEntityLabels(request: Entity & { readonly labelIds: readonly number[] }) {
  const { entityType, entityId, labelIds } = request
  assertAssignable(entityType, 'ordering')
  inTransaction(transaction => {
    const carried = readAssignments(entityType, entityId)
    const order = putFirst(carried, labelIds, ({ label }) => label.id)
    const all = readAllAssignments(entityType, entityId)
    writePositions(
      transaction,
      reorderVisible(all, order, ({ id }) => id),
    )
    touchProjectOfEntity(transaction, request)
  })
  return getEntityLabels(entityType, entityId)
}

/** Does nothing when the entity has the label already. */
export function attachLabel(
  transaction: Transaction,
  entity_type: LabelledEntityType,
  entity_id: number,
  label_id: number,
): void {
  transaction
    .insert(assignments)
    .values({ entity_type, entity_id, label_id })
    .onConflictDoNothing()
    .run()
}

/**
 * An entity is in one column of the board at most, also once one comes back from the trash. Returns the ids
 * of the removed labels.
 */
export function removeOtherKanbanLabels(
  transaction: Transaction,
  { entityType, entityId, labelId }: EntityLabel,
): number[] {
  const removed = readAllAssignments(entityType, entityId)
    .filter(({ label }) => label.id !== labelId && label.scopes.includes('kanban'))
    .map(({ label }) => label.id)
  transaction
    .delete(assignments)
    .where(and(isOnEntity(entityType, entityId), isOneOf(assignments.label_id, removed)))
    .run()
  return removed
}

/** Also finds entities in the trash. */
export function getProjectIdFromEntity(
  database: DatabaseReader,
  { entityType, entityId }: Entity,
): number | null {
  if (!Object.hasOwn(entityTables, entityType)) return null
  const table = entityTables[entityType as keyof typeof entityTables]
  const row = database
    .select({ projectId: table.project_id })
    .from(table)
    .where(eq(table.id, entityId))
    .get()
  return row?.projectId ?? null
}

function touchProjectOfEntity(transaction: Transaction, entity: Entity): void {
  const projectId = getProjectIdFromEntity(transaction, entity)
  if (projectId !== null) touchProjectInDatabase(projectId, transaction)
}

function writePositions(transaction: Transaction, ordered: readonly { id: number }[]): void {
  ordered.forEach(({ id }, position) => {
    transaction.update(assignments).set({ position }).where(eq(assignments.id, id)).run()
  })
}

function assertAssignable(type: string, action: string): asserts type is LabelledEntityType {
  if (!isAssignableEntityType(type)) {
    throw new Error(`Tag ${action} is not supported for entity type "${type}"`)
  }
}
