import { READ_ONLY, withSqliteDatabase } from '../../db/open-database'
import { WORKSPACE_IDENTITY_ROW_ID } from '../../db/sync-identities'

/** What the workspace is called on every computer; null when the database can't tell. */
export function readWorkspaceUuid(databasePath: string): string | null {
  const query = 'SELECT uuid FROM workspace_identity WHERE id = ?'
  try {
    return withSqliteDatabase(databasePath, READ_ONLY, connection => {
      const uuid = connection
        .prepare<[number], string>(query)
        .pluck()
        .get(WORKSPACE_IDENTITY_ROW_ID)
      return uuid ?? null
    })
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
