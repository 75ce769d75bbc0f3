import type { Transaction } from '@main/db/database'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { sql } from 'drizzle-orm'

/**
 * Removes a document's attributes, which know their owner by kind and id only. A date elsewhere may
 * count from one of them. It would lose its day with it, so the removal is refused.
 */
export function deleteAttributesForEntity(
  transaction: Transaction,
  { type, id }: DocumentOwner,
): void {
  const own = sql`SELECT id FROM attributes WHERE entity_type = ${type} AND entity_id = ${id}`
  const dependent = transaction.get(sql`
    SELECT attribute_id FROM relative_date_attributes
    WHERE source_attribute_id IN (${own}) AND attribute_id NOT IN (${own}) LIMIT 1`)
  if (dependent) {
    throw new Error('Another date counts from a date of this item. Give it a day of its own first.')
  }
  const sharedDates = sql`SELECT linked_date_id FROM attributes
    WHERE entity_type = ${type} AND entity_id = ${id} AND linked_date_id IS NOT NULL`
  const dates = transaction.all<{ linked_date_id: number }>(sharedDates)
  transaction.run(sql`DELETE FROM relative_date_attributes WHERE attribute_id IN (${own})`)
  transaction.run(sql`DELETE FROM attributes WHERE entity_type = ${type} AND entity_id = ${id}`)
  for (const { linked_date_id } of dates) {
    transaction.run(sql`
      DELETE FROM linked_dates WHERE id = ${linked_date_id}
        AND NOT EXISTS (SELECT 1 FROM attributes WHERE linked_date_id = ${linked_date_id})`)
  }
}
