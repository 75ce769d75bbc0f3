import type { Transaction } from '@main/db/database'
import type { SQL } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'

type TableWithId = SQLiteTable & { readonly id: SQLiteColumn }
type Row = Readonly<Record<string, unknown>>

/** Inserts a row again: the same but for what makes it this one row, and for `changes`. */
export function copyRow(
  transaction: Transaction,
  table: TableWithId,
  { id, uuid, created_at, updated_at, ...values }: Row,
  changes: Row,
): number {
  const copy = transaction
    .insert(table)
    // The values were read from this very table.
    .values({ ...values, ...changes } as never)
    .returning({ id: table.id })
    .get()
  return Number(copy.id)
}

/** Copies all rows that fit. Returns the copies' ids by those of their sources. */
export function copyRows(
  transaction: Transaction,
  table: TableWithId,
  where: SQL | undefined,
  changes: Row,
): ReadonlyMap<number, number> {
  const rows = transaction.select().from(table).where(where).orderBy(table.id).all()
  return new Map(rows.map(row => [Number(row.id), copyRow(transaction, table, row, changes)]))
}
