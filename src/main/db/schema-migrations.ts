import {
  createMigrationHistory,
  hasRecordedMigration,
  readShippedMigrations,
  recordMigration,
  type ShippedMigration,
} from './migration-history'
import type { SqliteConnection } from './open-database'
import { tableExists } from './schema-queries'

export function hasPendingSchemaMigrations(
  connection: SqliteConnection,
  migrationsFolder: string,
): boolean {
  const shipped = readShippedMigrations(migrationsFolder)
  if (!tableExists(connection, '__drizzle_migrations')) return shipped.length > 0
  return shipped.some(({ digests }) => !hasRecordedMigration(connection, digests))
}

/** Applies every shipped migration that is newer than the newest one recorded, all or none. */
export function applySchemaMigrations(connection: SqliteConnection, migrationsFolder: string) {
  createMigrationHistory(connection)
  const newest = newestSchemaMigration(connection)
  const unrecorded = readShippedMigrations(migrationsFolder).filter(
    ({ digests }) => !hasRecordedMigration(connection, digests),
  )
  // Those before the newest have run without a row. They get one, or every launch would take them for pending.
  const pending = unrecorded.map(each => (each.createdAt > newest ? each : { ...each, sql: '' }))
  if (pending.length === 0) return
  const apply = connection.transaction(() => applyInTransaction(connection, pending))
  withoutForeignKeys(connection, () => apply.immediate())
}

const newestSchemaMigration = (connection: SqliteConnection) =>
  Number(connection.prepare('SELECT max(created_at) FROM __drizzle_migrations').pluck().get())

/**
 * A migration that rebuilds a table drops it for a moment; with enforcement on, that would take the
 * rows with it that refer to it. Inside a transaction the switch does nothing.
 */
function withoutForeignKeys(connection: SqliteConnection, work: () => void) {
  connection.pragma('foreign_keys = OFF')
  try {
    work()
  } finally {
    connection.pragma('foreign_keys = ON')
  }
}

function applyInTransaction(connection: SqliteConnection, pending: readonly ShippedMigration[]) {
  const brokenBefore = countBrokenReferences(connection)
  for (const { sql, digest, createdAt } of pending) {
    connection.exec(sql)
    recordMigration(connection, digest, createdAt)
  }
  if (countBrokenReferences(connection) > brokenBefore) {
    throw new Error('The schema migrations would break references between rows')
  }
}

const countBrokenReferences = (connection: SqliteConnection) =>
  connection.prepare('SELECT count(*) FROM pragma_foreign_key_check').pluck().get() as number
