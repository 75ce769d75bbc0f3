import { rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Sqlite from 'better-sqlite3'
import { debugLogger } from '../utils/logger'
import { getSqliteErrorKind, isSqliteError } from './sqlite-errors'

/** More than SQLite needs for the index of its log, which it makes first. */
const TRIAL_BYTES = 64 * 1024

const refusals: Readonly<Record<string, readonly [message: string, code: string]>> = {
  ENOSPC: ['database or disk is full', 'SQLITE_FULL'],
  EDQUOT: ['database or disk is full', 'SQLITE_FULL'],
  EROFS: ['attempt to write a readonly database', 'SQLITE_READONLY'],
  EACCES: ['attempt to write a readonly database', 'SQLITE_READONLY'],
  EPERM: ['attempt to write a readonly database', 'SQLITE_READONLY'],
}

/**
 * Opens a database with `open`. On a full disk and in a write-protected folder SQLite only reports that
 * it can't open the file, or an I/O error; a trial write finds out which it was.
 */
export function withOpenFailureNamed<Result>(path: string, open: () => Result): Result {
  try {
    return open()
  } catch (error) {
    if (!isSqliteError(error) || !['io', 'cantOpen'].includes(getSqliteErrorKind(error)))
      throw error
    const refusal = refusals[tryToWriteIn(dirname(path)) ?? '']
    if (!refusal) throw error
    debugLogger.database('warn', 'The folder of the database refused a trial write', error)
    throw new Sqlite.SqliteError(...refusal)
  }
}

/** Returns the system's code when it refuses. */
function tryToWriteIn(folder: string): string | undefined {
  const file = join(folder, `.write-test-${process.pid}`)
  try {
    try {
      writeFileSync(file, Buffer.alloc(TRIAL_BYTES))
    } finally {
      rmSync(file, { force: true })
    }
  } catch (error) {
    return (error as NodeJS.ErrnoException).code
  }
}
