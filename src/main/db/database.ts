import { schema_exports } from '@shared/db/schema'
import type { RunResult } from 'better-sqlite3'
import type { ExtractTablesWithRelations } from 'drizzle-orm'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import type { BaseSQLiteDatabase, SQLiteTransaction } from 'drizzle-orm/sqlite-core'
import { getDatabasePath } from './database-path'
import { openSqliteDatabase, type SqliteConnection } from './open-database'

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
}

let open: OpenDatabase | null = null

/** The workspace database, opened when it isn't yet. */
export const getDb = (): Database => getOpenDatabase().database

/** The connection below `getDb()`, for prepared statements and PRAGMAs. */
export const getSqliteConnection = (): SqliteConnection => getOpenDatabase().connection

/**
 * Runs `work` as one immediate transaction: what it reads can't change before it writes. Whatever it
 * throws undoes all of it. Inside another transaction it becomes a part of that one.
 */
export function inTransaction<Result>(work: (transaction: Transaction) => Result): Result {
  return getDb().transaction(work, { behavior: 'immediate' })
}

export function clearDbInstance(): void {
  open?.connection.close()
  open = null
}

function getOpenDatabase(): OpenDatabase {
  const path = getDatabasePath()
  if (open?.path === path) return open
  clearDbInstance()
  open = openAt(path)
  return open
}

function openAt(path: string): OpenDatabase {
  const connection = openSqliteDatabase(path, { fileMustExist: true })
  connection.pragma('journal_mode = WAL')
  connection.pragma('synchronous = FULL')
  connection.pragma('wal_autocheckpoint = 4000')
  return { path, connection, database: drizzle(connection, { schema: schema_exports }) }
}
