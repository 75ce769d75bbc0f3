import type { SqliteConnection } from '@main/db/open-database'
import { tableExists } from '@main/db/schema-queries'
import { findWorkspaceUuid } from '@main/db/sync-identities'

export const MAX_LISTED_PROJECTS = 20
export const MAX_PROJECT_NAME_LENGTH = 200

export type ManifestFacts = {
  readonly schemaVersion: number
  /** Lets a new computer tell workspaces apart without downloading a database. */
  readonly projects: string[]
}

export const readManifestFacts = (connection: SqliteConnection): ManifestFacts => ({
  schemaVersion: readSchemaVersion(connection),
  projects: readProjectNames(connection),
})

export function readWorkspaceUuid(connection: SqliteConnection): string {
  const uuid = findWorkspaceUuid(connection)
  if (!uuid) throw new Error('The workspace has no sync identity')
  return uuid
}

/** The time of the newest schema migration. Data migrations are dated 0. */
export const readSchemaVersion = (connection: SqliteConnection): number =>
  connection
    .prepare<[], number | null>('SELECT max(created_at) FROM __drizzle_migrations')
    .pluck()
    .get() ?? 0

function readProjectNames(connection: SqliteConnection): string[] {
  if (!tableExists(connection, 'projects')) return []
  return connection
    .prepare<[number], string>(
      'SELECT name FROM projects ORDER BY archived, library_position, id LIMIT ?',
    )
    .pluck()
    .all(MAX_LISTED_PROJECTS)
    .map(name => name.slice(0, MAX_PROJECT_NAME_LENGTH))
}
