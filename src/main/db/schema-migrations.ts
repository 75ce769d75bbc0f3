import { drizzle } from 'drizzle-orm/better-sqlite3'
import { migrate } from 'drizzle-orm/better-sqlite3/migrator'
import type { SqliteConnection } from './open-database'

/** The migrator would make the same table without ids. */
const createHistory = `CREATE TABLE IF NOT EXISTS __drizzle_migrations (
  id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL,
  hash text NOT NULL,
  created_at numeric
)`

/**
 * Rebuilding a table drops it for a moment, and with enforcement on, that would delete the rows that
 * refer to it. Enforcement can't be switched inside the migrator's transaction.
 */
export function applySchemaMigrations(connection: SqliteConnection, migrationsFolder: string) {
  connection.exec(createHistory)
  connection.pragma('foreign_keys = OFF')
  try {
    migrate(drizzle(connection), { migrationsFolder })
  } finally {
    connection.pragma('foreign_keys = ON')
  }
}
