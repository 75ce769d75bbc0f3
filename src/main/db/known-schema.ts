import { oneOf } from '@shared/utils/one-of'
import Sqlite from 'better-sqlite3'
import { DATA_MIGRATION_MARKERS } from './data-migrations'
import { readShippedMigrations } from './migration-history'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from './open-database'
import { tableExists } from './schema-queries'

/** The workspace is sound, but this program would misread it. */
export class UnknownSchemaError extends Error {
  override readonly name = 'UnknownSchemaError'
}

/**
 * Refuses a database that another program or a newer release has written. It looks through a
 * connection that can't write, so whatever is refused stays as it was.
 */
export function assertKnownSchema(path: string, migrationsFolder: string): void {
  withSqliteDatabase(path, READ_ONLY, connection => assertKnown(connection, migrationsFolder))
}

function assertKnown(connection: SqliteConnection, migrationsFolder: string) {
  if (isEmpty(connection)) {
    // what a broken copy leaves behind; opened, it would pass for a new workspace
    throw new Sqlite.SqliteError('the database file holds no tables', 'SQLITE_CORRUPT')
  }
  const shipped = readShippedMigrations(migrationsFolder)
  const newestShipped = Math.max(...shipped.map(({ createdAt }) => createdAt))
  const known = new Set(shipped.flatMap(({ digests }) => digests))
  const recorded = recordedSchemaMigrations(connection)
  const unknown = recorded.filter(({ hash, created_at }) => !known.has(hash) && created_at > 0)
  if (unknown.some(({ created_at }) => created_at > newestShipped)) {
    throw new UnknownSchemaError(
      'This workspace was last used with a newer version of Larkspine. Update Larkspine on this computer, then open it again.',
    )
  }
  if (unknown.length > 0 || !recorded.some(({ hash }) => known.has(hash))) {
    throw new UnknownSchemaError(
      'This workspace was not written by this version of Larkspine or an earlier one. Open it with the version that wrote it.',
    )
  }
}

const isEmpty = (connection: SqliteConnection) =>
  !connection.prepare('SELECT 1 FROM sqlite_master').get()

type SchemaMigrationRow = { readonly hash: string; readonly created_at: number }

/** Markers of data migrations stand in the same table. Times may be wrong until the repairs have run. */
function recordedSchemaMigrations(connection: SqliteConnection): SchemaMigrationRow[] {
  if (!tableExists(connection, '__drizzle_migrations')) return []
  return connection
    .prepare<[], SchemaMigrationRow>('SELECT hash, created_at FROM __drizzle_migrations')
    .all()
    .filter(({ hash }) => !oneOf(DATA_MIGRATION_MARKERS, hash))
}
