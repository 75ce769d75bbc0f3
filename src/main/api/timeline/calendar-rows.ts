import { type DatabaseReader, inTransaction, type Transaction } from '@main/db/database'
import { type NewRow, type RowChanges, toColumns } from '@shared/calendar/request-fields'
import { now } from '@shared/db/columns'
import { and, eq, max, type SQL } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { touchCalendar } from './touch-calendar'

/** The create, update, delete and reorder that all calendar tables share, each one transaction. */
type CalendarTable = SQLiteTable & Record<'id' | 'project_id', SQLiteColumn>
type OrderedTable = CalendarTable & { readonly position: SQLiteColumn }
type RowOf<Table extends SQLiteTable> = Table['$inferSelect']

export type Touch = (projectId: number, transaction: Transaction) => void

export const listRows = <Table extends OrderedTable>(
  table: Table,
  projectId: number,
  database: DatabaseReader,
) =>
  database
    .select()
    .from(table as OrderedTable)
    .where(eq(table.project_id, projectId))
    .orderBy(table.position, table.id)
    .all() as RowOf<Table>[]

export const findRow = <Table extends CalendarTable>(
  table: Table,
  id: number,
  database: DatabaseReader,
) =>
  database
    .select()
    .from(table as CalendarTable)
    .where(eq(table.id, id))
    .get() as RowOf<Table> | undefined

/** One more than the largest value of the column among the matching rows; 1 for the first. */
export function nextValue(column: SQLiteColumn, where: SQL | undefined, database: DatabaseReader) {
  const row = database
    .select({ largest: max(column) })
    .from(column.table as SQLiteTable)
    .where(where)
    .get()
  return Number(row?.largest ?? 0) + 1
}

/** Inserts request fields as they are: no default position, no touch. */
export const insertFields = <Table extends SQLiteTable>(
  transaction: Transaction,
  table: Table,
  fields: object,
) =>
  transaction
    .insert(table as SQLiteTable)
    .values(toColumns(fields))
    .returning()
    .get() as RowOf<Table>

/** Without a position the row goes last. */
export const createRow = <Table extends OrderedTable>(
  table: Table,
  fields: NewRow<RowOf<Table>> & { readonly position?: number | null },
  touch: Touch = touchCalendar,
): RowOf<Table> =>
  inTransaction(transaction => {
    const inProject = eq(table.project_id, fields.projectId)
    const position = fields.position ?? nextValue(table.position, inProject, transaction)
    const row = insertFields(transaction, table, { ...fields, position })
    touch(fields.projectId, transaction)
    return row
  })

/** Changes the fields that are present. Returns undefined when no row has the id. */
export const updateRow = <Table extends CalendarTable>(
  table: Table,
  { id, ...fields }: RowChanges<RowOf<Table>>,
  touch: Touch = touchCalendar,
): RowOf<Table> | undefined =>
  inTransaction(transaction => {
    const [row] = transaction
      .update(table as CalendarTable)
      .set({ ...toColumns(fields), updated_at: now })
      .where(eq(table.id, id))
      .returning()
      .all()
    if (row) touch(Number(row.project_id), transaction)
    return row as RowOf<Table> | undefined
  })

export const deleteRow = (table: CalendarTable, id: number, touch: Touch = touchCalendar) =>
  inTransaction(transaction => {
    const [row] = transaction.delete(table).where(eq(table.id, id)).returning().all()
    if (row) touch(Number(row.project_id), transaction)
  })

/** Numbers the listed rows from 1. Rows of other projects and unlisted rows stay as they are. */
export const reorderRows = <Table extends OrderedTable>(
  table: Table,
  projectId: number,
  ids: readonly number[],
): RowOf<Table>[] =>
  inTransaction(transaction => {
    for (const [index, id] of ids.entries()) {
      transaction
        .update(table as OrderedTable)
        .set({ position: index + 1, updated_at: now })
        .where(and(eq(table.id, id), eq(table.project_id, projectId)))
        .run()
    }
    touchCalendar(projectId, transaction)
    return listRows(table, projectId, transaction)
  })
