/*
 * Writes attribute rows, their relative expressions and the shared dates they belong to, all
 * within the caller's transaction. Trashing combines the other steps: the rows are updated first,
 * then their expressions are deleted, then the shared dates nobody uses any more.
 */
import type { Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { now } from '@shared/db/columns'
import { attributesTable, linkedDatesTable } from '@shared/db/schemas/concept'
import { relativeDateAttributesTable as expressions } from '@shared/db/schemas/timeline'
import { and, eq, notExists } from 'drizzle-orm'
import { attributeChanges } from './attribute-changes'
import type { AttributeRow } from './attribute-rows'
import type { Expression } from './resolve-dates'

export function updateRows(
  transaction: Transaction,
  ids: readonly number[],
  columns: Partial<AttributeRow>,
): void {
  const { entity_type: type, entity_id: id } = attributesTable
  // `updated_at` follows the spread, so it wins over a value in `columns`. `returning` yields the
  // owner of each changed row, and `notify` runs for each while the transaction is still open.
  transaction
    .update(attributesTable)
    .set({ ...columns, updated_at: now })
    .where(isOneOf(attributesTable.id, ids))
    .returning({ type, id })
    .all()
    .forEach(attributeChanges.notify)
}

/**
 * There is one expression per attribute. On conflict all given columns are overwritten, nulls
 * included, so going from 2 months to 3 days leaves no months behind.
 */
export function saveExpression(transaction: Transaction, id: number, expression: Expression) {
  transaction
    .insert(expressions)
    .values({ attribute_id: id, ...expression })
    .onConflictDoUpdate({ target: expressions.attribute_id, set: expression })
    .run()
}

export function deleteExpressions(transaction: Transaction, ids: readonly number[]): void {
  transaction.delete(expressions).where(isOneOf(expressions.attribute_id, ids)).run()
}

/** A deleted attribute keeps neither its expression nor its shared date. */
export function trashRows(transaction: Transaction, rows: readonly AttributeRow[]): void {
  const ids = rows.map(({ id }) => id)
  updateRows(transaction, ids, { deleted_at: new Date(), linked_date_id: null })
  deleteExpressions(transaction, ids)
  // Has to come after the update, which clears `linked_date_id`; before it, the rows would still
  // count as members. `rows` keeps the old ids.
  deleteUnusedSharedDates(transaction, rows)
}

/** A shared date goes with its last member. `formerMembers` are the rows as they were before. */
export function deleteUnusedSharedDates(
  transaction: Transaction,
  formerMembers: readonly Pick<AttributeRow, 'linked_date_id'>[],
): void {
  const ids = formerMembers.flatMap(({ linked_date_id }) => linked_date_id ?? [])
  if (ids.length === 0) return
  // Not run by itself: it refers to the `linkedDatesTable` row that the delete below is looking
  // at.
  const members = transaction
    .select({ id: attributesTable.id })
    .from(attributesTable)
    .where(eq(attributesTable.linked_date_id, linkedDatesTable.id))
  transaction
    .delete(linkedDatesTable)
    .where(and(isOneOf(linkedDatesTable.id, ids), notExists(members)))
    .run()
}
