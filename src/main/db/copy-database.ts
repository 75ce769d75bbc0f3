import { openSqliteDatabase, READ_ONLY } from './open-database'

const PAGES_PER_STEP = 2048

/**
 * Copies a database that may be in use, as it was at one moment. The open read keeps that moment:
 * without it, every write of somebody else would make SQLite begin again.
 */
export async function copyDatabaseFile(source: string, target: string): Promise<void> {
  const connection = openSqliteDatabase(source, READ_ONLY)
  try {
    connection.exec('BEGIN')
    connection.pragma('schema_version')
    await connection.backup(target, { progress: () => PAGES_PER_STEP })
  } finally {
    connection.close()
  }
}
