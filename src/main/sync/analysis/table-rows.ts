import type { SqliteConnection } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'

/*
 * Row ids belong to one database: the same row can have different ids in two, and different rows the
 * same. Rows are matched by `uuid`.
 */

export type Row = Readonly<Record<string, unknown>>

/** None when the table is absent. */
export const readTableColumns = (connection: SqliteConnection, table: string) =>
  connection.prepare<[string], string>('SELECT name FROM pragma_table_info(?)').pluck().all(table)

export function readSharedColumns(connections: readonly SqliteConnection[], table: string) {
  const [first = [], ...others] = connections.map(each => readTableColumns(each, table))
  return first.filter(column => others.every(columns => columns.includes(column)))
}

export const selectRows = (
  connection: SqliteConnection,
  table: string,
  columns: readonly string[],
) =>
  connection
    .prepare<[], Row>(
      `SELECT ${columns.map(quoteIdentifier).join(', ')} FROM ${quoteIdentifier(table)}`,
    )
    .all()

/** Fails on a row without a uuid: it would read as absent, and an edit to it would be lost. */
export function readRowsByUuid(
  connection: SqliteConnection,
  table: string,
  columns: readonly string[],
): Map<string, Row> {
  const rows = selectRows(connection, table, columns)
  if (rows.some(({ uuid }) => uuid === null)) {
    throw new Error(`Cannot compare "${table}": some rows have no sync identity yet`)
  }
  return new Map(rows.map(row => [String(row.uuid), row]))
}

/** Row ids by uuid; empty when the table has no uuids. */
export function readIdsByUuid(connection: SqliteConnection, table: string): Map<string, number> {
  if (!readTableColumns(connection, table).includes('uuid')) return new Map()
  const query = `SELECT uuid, id FROM ${quoteIdentifier(table)} WHERE uuid IS NOT NULL`
  return new Map(connection.prepare<[], [string, number]>(query).raw().all())
}

const serializeValue = (value: unknown) =>
  Buffer.isBuffer(value) ? `b:${value.toString('base64')}` : JSON.stringify(value ?? null)

/** Equal exactly when the rows are equal in these columns. */
export const serializeRow = (row: Row, columns: readonly string[]) =>
  columns.map(column => serializeValue(row[column])).join('\0')

export const isInTrash = (row: Row) => (row.deleted_at ?? null) !== null

export function createRevisionLookup(connection: SqliteConnection) {
  const find = connection.prepare<[string], number>(
    'SELECT id FROM document_revisions WHERE uuid = ?',
  )
  return (uuid: string) => find.pluck().get(uuid)
}
