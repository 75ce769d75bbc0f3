import { assertDatabaseIntegrity, DatabaseIntegrityError } from '@main/db/integrity'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from '@main/db/open-database'
import { readSchemaVersion, readWorkspaceUuid } from '../format/database-facts'

/** What the manifest says of its database. */
export type ExpectedIdentity = { readonly workspace: string; readonly schemaVersion: number }

/** Why an assembled database must not be used; empty for a sound one. */
export function findDatabaseIssues(path: string, expected: ExpectedIdentity): readonly string[] {
  try {
    assertDatabaseIntegrity(path, 'restore')
  } catch (error) {
    if (error instanceof DatabaseIntegrityError) return error.messages
    throw error
  }
  return withSqliteDatabase(path, READ_ONLY, connection => {
    const broken = connection.prepare('PRAGMA foreign_key_check').all().length
    if (broken > 0) return [`${broken} broken references`]
    return hasIdentity(connection, expected)
      ? []
      : ['database is not the one its manifest describes']
  })
}

function hasIdentity(connection: SqliteConnection, { workspace, schemaVersion }: ExpectedIdentity) {
  try {
    return (
      readWorkspaceUuid(connection) === workspace && readSchemaVersion(connection) === schemaVersion
    )
  } catch {
    return false
  }
}
