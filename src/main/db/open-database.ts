import { existsSync } from 'node:fs'
import { dirname } from 'node:path'
import Sqlite from 'better-sqlite3'
import { debugLogger } from '../utils/logger'
import { withOpenFailureNamed } from './open-failure'
import { isSqliteErrorLike } from './sqlite-errors'

export type SqliteConnection = Sqlite.Database

export type OpenOptions = {
  readonly readonly?: boolean
  readonly fileMustExist?: boolean
}

const BUSY_TIMEOUT_MS = 5000
const SHM_TRUNCATE_MAX_WAIT_MS = 3000
const SHM_TRUNCATE_RETRY_DELAY_MS = 100

/**
 * Opens a database that has answered its first question. That is where SQLite maps the index of its
 * log, which another process may still be letting go; then it is worth waiting a little.
 */
export const openSqliteDatabase = (path: string, options: OpenOptions = {}): SqliteConnection =>
  withOpenFailureNamed(path, () => openPatiently(path, options))

function openPatiently(path: string, options: OpenOptions): SqliteConnection {
  const deadline = performance.now() + SHM_TRUNCATE_MAX_WAIT_MS
  for (let attempt = 1; ; attempt += 1) {
    try {
      return openOnce(path, options)
    } catch (error) {
      if (!isShmTruncateError(error) || performance.now() > deadline) throw error
    }
    debugLogger.database(
      'warn',
      'SQLite WAL index is still held by another process; retrying open',
      { path, attempt },
    )
    sleepSync(SHM_TRUNCATE_RETRY_DELAY_MS)
  }
}

/** Opens a database for one piece of work. */
export function withSqliteDatabase<Result>(
  path: string,
  options: OpenOptions,
  work: (connection: SqliteConnection) => Result,
): Result {
  const connection = openSqliteDatabase(path, options)
  try {
    return work(connection)
  } finally {
    connection.close()
  }
}

/** A file that must be there, and that stays as it is. */
export const READ_ONLY: OpenOptions = { readonly: true, fileMustExist: true }

/** Goes on reading what the database holds now, whatever is written meanwhile. */
export function openSnapshot(path: string): SqliteConnection {
  const connection = openSqliteDatabase(path, READ_ONLY)
  connection.exec('BEGIN')
  // the moment is that of the first read
  connection.pragma('schema_version')
  return connection
}

/**
 * For whoever reads all pages, each about once. A larger cache would only be filled and given back,
 * which took longer than the reading.
 */
export function keepCacheSmall(connection: SqliteConnection): void {
  connection.pragma('cache_size = -2000')
}

function openOnce(path: string, options: OpenOptions): SqliteConnection {
  if (!existsSync(dirname(path))) throw cannotOpen()
  const connection = new Sqlite(path, { ...options, timeout: BUSY_TIMEOUT_MS })
  try {
    connection.pragma('foreign_keys = ON')
    connection.pragma('schema_version')
    return connection
  } catch (error) {
    connection.close()
    throw error
  }
}

/** The driver has an error of its own for a missing folder; to us a missing drive is a missing file. */
const cannotOpen = () => new Sqlite.SqliteError('unable to open database file', 'SQLITE_CANTOPEN')

const isShmTruncateError = (error: unknown) =>
  isSqliteErrorLike(error) && error.code === 'SQLITE_IOERR_TRUNCATE'

/** Blocks the whole thread. */
export function sleepSync(milliseconds: number): void {
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, milliseconds)
}

export function closeSqliteConnection(connection: SqliteConnection): void {
  try {
    connection.close()
    debugLogger.database('debug', 'Closed database connection')
  } catch (error) {
    debugLogger.database('warn', 'Failed to close database connection cleanly', error)
  }
}
