import { schema_exports } from '@shared/db/schema'
import type { RunResult } from 'better-sqlite3'
import { DrizzleError, type ExtractTablesWithRelations } from 'drizzle-orm'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import type { BaseSQLiteDatabase, SQLiteTransaction } from 'drizzle-orm/sqlite-core'
import { recoverInterruptedDatabaseSwap } from '../storage/interrupted-swap'
import { debugLogger } from '../utils/logger'
import { getDatabasePath } from './database-path'
import { getMigrationsFolder } from './database-runtime'
import {
  type DatabaseFile,
  DatabaseMovedError,
  isSameDatabaseFile,
  readDatabaseFile,
} from './file-identity'
import { assertKnownSchema } from './known-schema'
import {
  closeSqliteConnection,
  openSqliteDatabase,
  type SqliteConnection,
  sleepSync,
  withSqliteDatabase,
} from './open-database'
import { getDatabaseOpenDiagnostics } from './path-diagnostics'
import {
  isStorageError,
  toHumanReadableSqliteError,
  withReadableStorageErrors,
} from './readable-errors'
import { rebuildDamagedSearchIndex, SearchIndexRebuiltError } from './repairs/search-index'
import {
  isSqliteConnectionError,
  isSqliteCorruptionError,
  isSqliteErrorLike,
} from './sqlite-errors'
import { withStatementCache } from './statement-cache'

type Schema = typeof schema_exports

/** Reads and writes; a transaction is one too. */
export type Database = BaseSQLiteDatabase<'sync', RunResult, Schema>

/** Who only reads asks for this: there is nothing on it that writes. */
export type DatabaseReader = Pick<Database, 'select' | 'selectDistinct' | 'query' | '$count'>

/** For operations that must run inside somebody's transaction. */
export type Transaction = SQLiteTransaction<
  'sync',
  RunResult,
  Schema,
  ExtractTablesWithRelations<Schema>
>

type OpenDatabase = {
  readonly path: string
  readonly connection: SqliteConnection
  readonly database: Database
  /** What the file was when it was opened. */
  readonly file: DatabaseFile
}

let open: OpenDatabase | null = null
let hasLoggedReuse = false
/** Rows written through connections that were dropped after a failure, plus one for each drop; less those of rehearsals. */
let droppedChanges = 0
/** Why the database is held closed, once for each holder. */
const holds: { readonly reason: string }[] = []

/** The workspace database, opened when it isn't yet. A workspace that is missing stays missing. */
export const getDb = (): Database => getOpenDatabase().database

/** The connection below `getDb()`, for prepared statements and PRAGMAs. */
export const getSqliteConnection = (): SqliteConnection => getOpenDatabase().connection

/**
 * Runs `work` as one immediate transaction: what it reads can't change before it writes. Whatever it
 * throws undoes all of it. Inside another transaction it becomes a part of that one.
 */
export function inTransaction<Result>(work: (transaction: Transaction) => Result): Result {
  const current = getOpenDatabase()
  const run = () => current.database.transaction(work, { behavior: 'immediate' })
  if (current.connection.inTransaction) return withReadableStorageErrors(run)
  try {
    assertStillInPlace(current)
    const result = run()
    assertStillInPlace(current)
    return result
  } catch (error) {
    throw handleStorageError(error)
  }
}

/** Runs `work` in a transaction, and takes all of it back. Nobody counts it as a change. */
export function rehearse<Result>(work: () => Result): Result {
  const { connection } = getOpenDatabase()
  const changes = countChanges(connection)
  let outcome: { readonly result: Result } | undefined
  try {
    inTransaction(transaction => {
      outcome = { result: work() }
      transaction.rollback()
    })
  } catch (error) {
    if (!outcome) throw error
  } finally {
    droppedChanges -= countChanges(connection) - changes
  }
  return outcome!.result
}

/** The same on a database that is not the open one, such as a copy that is going to replace it. */
export function inTransactionOn<Result>(
  path: string,
  work: (target: { transaction: Transaction; connection: SqliteConnection }) => Result,
): Result {
  return withSqliteDatabase(path, { fileMustExist: true }, connection =>
    connectDrizzle(connection).transaction(transaction => work({ transaction, connection }), {
      behavior: 'immediate',
    }),
  )
}

const connectDrizzle = (connection: SqliteConnection): Database =>
  drizzle(withStatementCache(connection), { schema: schema_exports })

function assertStillInPlace({ path, file }: OpenDatabase): void {
  if (isSameDatabaseFile(file, readDatabaseFile(path))) return
  dropConnection()
  throw new DatabaseMovedError()
}

/**
 * Returns the error to throw instead: a storage error in the writer's words, any other unchanged.
 * Drops a connection that may be broken, so that the next request opens the file again. A damaged search
 * index is rebuilt first: it must not keep anybody from writing.
 */
export function handleStorageError(error: unknown): unknown {
  const failure = error instanceof DrizzleError ? error.cause : error
  if (!isStorageError(failure)) return error
  const damagedPath = isSqliteCorruptionError(failure) ? open?.path : undefined
  if (isSqliteConnectionError(failure)) dropConnection()
  // inside a transaction it stays open
  const canMend = damagedPath && !open
  return toHumanReadableSqliteError(canMend ? mendSearchIndex(damagedPath, failure) : failure)
}

/** Returns what is to be reported in place of the damage that was met. */
function mendSearchIndex(path: string, damage: unknown): unknown {
  try {
    return rebuildDamagedSearchIndex(path) ? new SearchIndexRebuiltError(damage) : damage
  } catch (error) {
    debugLogger.database('error', 'Could not rebuild the search index', error)
    return error
  }
}

function dropConnection(): void {
  if (!open || open.connection.inTransaction) return
  droppedChanges += countChanges(open.connection) + 1
  closeSqliteConnection(open.connection)
  open = null
}

/** After a write through another connection: counts it as a change, so that sync publishes it. */
export const noteOutsideChange = dropConnection

/** Closes the shared connection; the next `getDb()` opens it again. */
export function clearDbInstance(): void {
  hasLoggedReuse = false
  droppedChanges = 0
  if (!open) return
  debugLogger.database('info', 'Clearing database instance')
  closeSqliteConnection(open.connection)
  open = null
}

/** Keeps the database closed while its file is replaced or moved. Holds may overlap. */
export async function withDatabaseClosed<Result>(
  reason: string,
  work: () => Promise<Result>,
): Promise<Result> {
  clearDbInstance()
  const hold = { reason }
  holds.push(hold)
  try {
    return await work()
  } finally {
    holds.splice(holds.indexOf(hold), 1)
  }
}

/** Reads when the database is open anyway; none otherwise, and nothing is opened for it. */
export const readOpenDatabase = <Result>(
  read: (connection: SqliteConnection) => Result,
): Result | undefined => (open && holds.length === 0 ? read(open.connection) : undefined)

/**
 * The rows written through the shared connection since it was opened. Reopening it after a storage
 * error counts as a change, so the number never repeats for different contents.
 */
export function readOpenDatabaseChangeCount(): number | undefined {
  const changes = readOpenDatabase(countChanges)
  return droppedChanges === 0 ? changes : droppedChanges + (changes ?? 0)
}

function countChanges(connection: SqliteConnection): number {
  return connection.prepare<[], number>('SELECT total_changes()').pluck().get() ?? 0
}

function getOpenDatabase(): OpenDatabase {
  const hold = holds.at(-1)
  if (hold) throw new Error(`The project database is closed while ${hold.reason}`)
  const path = getDatabasePath()
  if (open?.path === path) {
    logFirstReuse(path)
    return open
  }
  if (open) {
    debugLogger.database('info', 'Database path changed, closing previous database instance', {
      previousPath: open.path,
      nextPath: path,
    })
    clearDbInstance()
  }
  open = openSharedDatabase(path)
  return open
}

function logFirstReuse(path: string) {
  if (hasLoggedReuse) return
  hasLoggedReuse = true
  debugLogger.database(
    'debug',
    'Reusing existing database instance (further reuse logs suppressed)',
    { path },
  )
}

function openSharedDatabase(path: string): OpenDatabase {
  debugLogger.database('debug', 'Creating new database instance', { path })
  try {
    recoverInterruptedDatabaseSwap(path)
    const connection = withReadableStorageErrors(() => openForWriting(path))
    debugLogger.database('success', 'Database instance created successfully')
    const database = connectDrizzle(connection)
    return { path, connection, database, file: readDatabaseFile(path) }
  } catch (error) {
    debugLogger.database('error', 'Failed to create database instance', error)
    throw error
  }
}

/** After so many pages in SQLite's log, a commit moves them into the file. */
export const CHECKPOINT_PAGES = 4000

/** Waiting for a lock blocks the main process; editor saves retry on timers instead. */
const SHARED_BUSY_TIMEOUT_MS = 250

function openForWriting(path: string): SqliteConnection {
  retryWhenUnavailable(path, () => assertKnownSchema(path, getMigrationsFolder()))
  const connection = openSqliteDatabase(path, { fileMustExist: true })
  try {
    connection.pragma('journal_mode = WAL')
    connection.pragma('synchronous = FULL')
    connection.pragma(`wal_autocheckpoint = ${CHECKPOINT_PAGES}`)
    // The system keeps the file in memory anyway. To take 16 MB for it as well, as the driver would have
    // it, costs more at the start than all that is read then.
    connection.pragma('cache_size = -4000')
    // the first read in WAL mode creates the WAL file
    connection.pragma('schema_version')
    connection.pragma(`busy_timeout = ${SHARED_BUSY_TIMEOUT_MS}`)
    debugLogger.database('debug', 'Set WAL journal mode with full sync')
    return connection
  } catch (error) {
    closeSqliteConnection(connection)
    throw error
  }
}

const SQLITE_CANTOPEN_RETRY_DELAY_MS = 150

/** A cloud folder or a virus scanner may keep the file away for a moment. */
function retryWhenUnavailable(path: string, openDatabase: () => void) {
  try {
    openDatabase()
  } catch (error) {
    if (!isSqliteErrorLike(error) || error.code !== 'SQLITE_CANTOPEN') throw error
    debugLogger.database(
      'warn',
      'SQLite open failed; retrying after filesystem diagnostics',
      getDatabaseOpenDiagnostics(path),
    )
    sleepSync(SQLITE_CANTOPEN_RETRY_DELAY_MS)
    openDatabase()
  }
}
