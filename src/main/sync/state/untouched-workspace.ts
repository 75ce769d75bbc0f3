import type { SqliteConnection } from '@main/db/open-database'
import { quoteIdentifier, tableExists } from '@main/db/schema-queries'
import { syncIdentityTableNames } from '@main/db/sync-identities'

/** The writer has created nothing here, so taking another computer's work whole loses nothing. */
export const isWorkspaceUntouched = (connection: SqliteConnection) =>
  syncIdentityTableNames().every(
    table =>
      !tableExists(connection, table) ||
      !connection.prepare(`SELECT 1 FROM ${quoteIdentifier(table)} LIMIT 1`).get(),
  )
