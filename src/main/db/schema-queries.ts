/*
 * Answers questions about the schema from SQLite's own catalogue, and adds the columns that a
 * table lacks. The lookups give a plain yes or no, and a missing table counts as one without
 * columns.
 */
import type { SqliteConnection } from './open-database'

/**
 * A quote inside the name is doubled, so that a"b becomes "a""b" and stays one identifier.
 */
export const quoteIdentifier = (name: string) => `"${name.replaceAll('"', '""')}"`

const schemaHas = (connection: SqliteConnection, type: 'table' | 'index', name: string) =>
  connection.prepare('SELECT 1 FROM sqlite_master WHERE type = ? AND name = ?').get(type, name) !==
  undefined

export const tableExists = (connection: SqliteConnection, name: string) =>
  schemaHas(connection, 'table', name)

export const indexExists = (connection: SqliteConnection, name: string) =>
  schemaHas(connection, 'index', name)

export const tableHasColumn = (connection: SqliteConnection, table: string, column: string) =>
  connection.prepare('SELECT 1 FROM pragma_table_info(?) WHERE name = ?').get(table, column) !==
  undefined

/** Takes definitions by column name, and returns the added ones as "table.column". A missing table stays missing. */
export function addMissingColumns(
  connection: SqliteConnection,
  table: string,
  definitions: Readonly<Record<string, string>>,
): string[] {
  // In a missing table each column would seem to be lacking, and ALTER TABLE would throw.
  if (!tableExists(connection, table)) return []
  const missing = Object.entries(definitions).filter(
    ([column]) => !tableHasColumn(connection, table, column),
  )
  for (const [column, definition] of missing)
    connection.exec(`ALTER TABLE ${table} ADD COLUMN ${column} ${definition}`)
  return missing.map(([column]) => `${table}.${column}`)
}
