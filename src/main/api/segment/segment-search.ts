import type { Transaction } from '@main/db/database'
import { searchIndexTable } from '@shared/db/schemas/search'
import { and, eq } from 'drizzle-orm'

/** A segment in the trash is not found. */
export function removeSegmentFromSearch(transaction: Transaction, id: number): void {
  transaction
    .delete(searchIndexTable)
    .where(and(eq(searchIndexTable.entity_type, 'segment'), eq(searchIndexTable.entity_id, id)))
    .run()
}
