import type { SqliteConnection } from './open-database'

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
