import { STORAGE_FAILURE_MESSAGES } from '@shared/storage/storage-failures'
import { debugLogger } from '../../utils/logger'
import { type SqliteConnection, withSqliteDatabase } from '../open-database'
import { quoteIdentifier } from '../schema-queries'
import { isSqliteCorruptionError } from '../sqlite-errors'

/** What failed on the damaged index was undone; the next attempt finds a sound one. */
export class SearchIndexRebuiltError extends Error {
  override readonly name = 'SearchIndexRebuiltError'

  constructor(cause: unknown) {
    super(STORAGE_FAILURE_MESSAGES.indexRebuilt, { cause })
  }
}

const INDEX = 'search_index_fts'

/**
 * Rebuilds the full-text index from `search_index` when nothing else is damaged, and returns whether it
 * did. SQLite refuses to empty or drop a table with broken pages. So the index's tables are taken out of
 * the schema, and VACUUM leaves their pages behind. The index is created last: if the program ends before
 * that, its next use fails and starts this again.
 */
export function rebuildDamagedSearchIndex(path: string): boolean {
  return withSqliteDatabase(path, { fileMustExist: true }, connection => {
    if (!isOnlyIndexDamaged(connection)) return false
    debugLogger.database('warn', 'The search index is damaged; rebuilding it', { path })
    connection.unsafeMode()
    removeTables(connection, `${INDEX}_*`)
    connection.exec('VACUUM')
    connection.transaction(() => createIndex(connection)).immediate()
    // a file that shrank later would pass for a replaced one
    connection.pragma('wal_checkpoint(TRUNCATE)')
    return true
  })
}

function isOnlyIndexDamaged(connection: SqliteConnection): boolean {
  const tables = connection
    .prepare<[], string>("SELECT name FROM sqlite_master WHERE type = 'table'")
    .pluck()
    .all()
  const isOfIndex = (table: string) => table.startsWith(INDEX)
  const isDamaged = (table: string) => !isSound(connection, table)
  return (
    tables.filter(isOfIndex).some(isDamaged) &&
    !tables.filter(table => !isOfIndex(table)).some(isDamaged)
  )
}

function isSound(connection: SqliteConnection, table: string): boolean {
  try {
    const check = `integrity_check(${quoteIdentifier(table)})`
    return connection.pragma(check, { simple: true }) === 'ok'
  } catch (error) {
    if (isSqliteCorruptionError(error)) return false
    throw error
  }
}

/** Only their rows in the schema: nothing reads their pages. */
function removeTables(connection: SqliteConnection, pattern: string): void {
  connection.pragma('writable_schema = ON')
  connection.prepare("DELETE FROM sqlite_master WHERE type = 'table' AND name GLOB ?").run(pattern)
  connection.pragma('writable_schema = RESET')
}

function createIndex(connection: SqliteConnection): void {
  const definition = connection
    .prepare<[string], string>('SELECT sql FROM sqlite_master WHERE name = ?')
    .pluck()
    .get(INDEX)
  removeTables(connection, INDEX)
  connection.exec(`${definition}; INSERT INTO ${INDEX} (${INDEX}) VALUES ('rebuild')`)
}
