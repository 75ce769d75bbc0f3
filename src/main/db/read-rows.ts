import { getTableColumns, type InferSelectModel, type SQLWrapper } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { getDb } from './database'

/**
 * Returns what a query for whole rows of a table answers. The query builder decodes one cell after the
 * other, which took 40 ms of the start with 200 projects; only times need that.
 */
export function readRows<Table extends SQLiteTable>(table: Table, query: SQLWrapper) {
  const rows = getDb().all<Record<string, unknown>>(query)
  const times = Object.values(getTableColumns(table)).filter(({ dataType }) => dataType === 'date')
  for (const row of rows) {
    for (const column of times) {
      const stored = row[column.name]
      if (stored !== null) row[column.name] = column.mapFromDriverValue(stored)
    }
  }
  return rows as InferSelectModel<Table>[]
}
