import { schema_exports } from '@shared/db/schema'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { getTableConfig } from 'drizzle-orm/sqlite-core'
import { debugLogger } from '../utils/logger'
import type { SqliteConnection } from './open-database'
import { quoteIdentifier, tableExists, tableHasColumn } from './schema-queries'

export const WORKSPACE_IDENTITY_ROW_ID = 1

/** What the workspace is called on every computer; null while it has no name. */
export const findWorkspaceUuid = (connection: SqliteConnection): string | null =>
  connection
    .prepare<[number], string | null>('SELECT uuid FROM workspace_identity WHERE id = ?')
    .pluck()
    .get(WORKSPACE_IDENTITY_ROW_ID) ?? null

/** The tables whose rows have a name on every computer, in the order of the definitions. */
export const syncIdentityTableNames = () =>
  Object.values(schema_exports)
    .map(getTableConfig)
    .filter(({ columns }) => columns.some(column => column.name === 'uuid' && !column.notNull))
    .map(({ name }) => name)

/**
 * Names the rows that plain SQL left without one. Made apart on two computers, the names of one row
 * would never match, so this runs before a workspace is shared.
 */
export function assignMissingSyncIdentities(connection: SqliteConnection): number {
  const declared = syncIdentityTableNames()
  const tables = declared.filter(table => tableHasColumn(connection, table, 'uuid'))
  if (tables.length < declared.length) {
    debugLogger.database(
      'warn',
      'Tables have no uuid column, so their rows get no sync identity',
      declared.filter(table => !tables.includes(table)),
    )
  }
  const lacksWorkspaceName = isWorkspaceUnnamed(connection)
  const unnamed = tables.filter(table => hasUnnamedRow(connection, table))
  if (!lacksWorkspaceName && unnamed.length === 0) return 0

  const assign = connection.transaction(() =>
    unnamed.reduce(
      (assigned, table) => assigned + nameRows(connection, table),
      lacksWorkspaceName ? nameWorkspace(connection) : 0,
    ),
  )
  const assigned = assign.immediate()
  if (assigned > 0) debugLogger.database('info', 'Assigned sync identities', { assigned })
  return assigned
}

const isWorkspaceUnnamed = (connection: SqliteConnection) =>
  tableExists(connection, 'workspace_identity') &&
  !connection.prepare('SELECT 1 FROM workspace_identity').get()

const hasUnnamedRow = (connection: SqliteConnection, table: string) =>
  connection.prepare(`SELECT 1 FROM ${quoteIdentifier(table)} WHERE uuid IS NULL`).get() !==
  undefined

const nameWorkspace = (connection: SqliteConnection) =>
  connection
    .prepare('INSERT OR IGNORE INTO workspace_identity (id, uuid) VALUES (?, ?)')
    .run(WORKSPACE_IDENTITY_ROW_ID, uuidV7()).changes

function nameRows(connection: SqliteConnection, table: string): number {
  const name = quoteIdentifier(table)
  const ids = connection.prepare(`SELECT id FROM ${name} WHERE uuid IS NULL`).pluck().all()
  const setName = connection.prepare(`UPDATE ${name} SET uuid = ? WHERE id = ?`)
  for (const id of ids) setName.run(uuidV7(), id)
  return ids.length
}
