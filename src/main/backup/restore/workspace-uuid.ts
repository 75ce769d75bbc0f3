import { READ_ONLY, withSqliteDatabase } from '../../db/open-database'
import { findWorkspaceUuid, WORKSPACE_IDENTITY_ROW_ID } from '../../db/sync-identities'

/** Null also when the database can't be read. */
export function readWorkspaceUuid(databasePath: string): string | null {
  try {
    return withSqliteDatabase(databasePath, READ_ONLY, findWorkspaceUuid)
  } catch {
    return null
  }
}

/** A restored workspace stays the one that the other computers know. */
export function writeWorkspaceUuid(databasePath: string, uuid: string): void {
  withSqliteDatabase(databasePath, { fileMustExist: true }, connection =>
    connection
      .prepare('INSERT OR REPLACE INTO workspace_identity (id, uuid) VALUES (?, ?)')
      .run(WORKSPACE_IDENTITY_ROW_ID, uuid),
  )
}
