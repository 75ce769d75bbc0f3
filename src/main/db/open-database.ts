import Sqlite from 'better-sqlite3'

export type SqliteConnection = Sqlite.Database

export type OpenOptions = {
  readonly readonly?: boolean
  readonly fileMustExist?: boolean
}

const BUSY_TIMEOUT_MS = 5000

export function openSqliteDatabase(path: string, options: OpenOptions = {}): SqliteConnection {
  const connection = new Sqlite(path, { ...options, timeout: BUSY_TIMEOUT_MS })
  connection.pragma('foreign_keys = ON')
  connection.pragma('schema_version')
  return connection
}
