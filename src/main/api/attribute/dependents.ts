import type { DatabaseReader, Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { relativeDateAttributesTable } from '@shared/db/schemas/timeline'
import { readAttributes, type StoredAttribute } from './attribute-rows'
import { createDateResolver } from './resolve-dates'
import { deleteExpressions, updateRows } from './write-rows'

/** The dates that count from the sources, directly or through others, in the trash or not. */
export function findDependents(
  database: DatabaseReader,
  sourceIds: readonly number[],
): StoredAttribute[] {
  const dependents = new Map<number, StoredAttribute>()
  let ids = sourceIds
  while (ids.length > 0) {
    const countsFromThem = isOneOf(relativeDateAttributesTable.source_attribute_id, ids)
    const found = readAttributes(database, countsFromThem).filter(
      ({ attribute }) => !dependents.has(attribute.id),
    )
    for (const stored of found) dependents.set(stored.attribute.id, stored)
    ids = found.map(({ attribute }) => attribute.id)
  }
  return [...dependents.values()]
}

/**
 * Makes relative dates absolute at the day they resolve to now; one that doesn't resolve is left
 * without a date. Call it before their sources change.
 */
export function freezeDates(transaction: Transaction, dates: readonly StoredAttribute[]): void {
  const resolve = createDateResolver(transaction, dates)
  const frozen = new Map(dates.map(stored => [stored.attribute.id, resolve(stored).date]))
  for (const [id, date] of frozen) updateRows(transaction, [id], { ...date, linked_date_id: null })
  deleteExpressions(transaction, [...frozen.keys()])
}
