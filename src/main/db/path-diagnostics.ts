/*
 * Collects how a database's folder, its file and the two files of SQLite's log look to the system,
 * and whether the database can be opened right now. Each probe that may throw runs on its own and
 * turns its failure into text, so one refusal leaves the other answers intact.
 */
import { accessSync, constants, existsSync, statSync } from 'node:fs'
import { dirname } from 'node:path'
import { messageOf } from '@shared/utils/message-of'
import { openSqliteDatabase } from './open-database'

export type PathDiagnostics = {
  readonly path: string
  readonly exists: boolean
  readonly isDirectory?: boolean
  readonly isFile?: boolean
  readonly mode?: number
  readonly size?: number
  readonly statError?: string
  readonly readable: boolean
  readonly readableError?: string
  readonly writable: boolean
  readonly writableError?: string
}

/** What the system says about one path; for the log, so it never fails. */
export function getPathDiagnostics(path: string): PathDiagnostics {
  // For a missing path all three probes throw, so size and mode stay out of the result and three
  // error texts go in.
  const facts = attempt(() => statSync(path))
  const reading = attempt(() => accessSync(path, constants.R_OK))
  const writing = attempt(() => accessSync(path, constants.W_OK))
  return {
    path,
    exists: existsSync(path),
    ...(facts.value && {
      isDirectory: facts.value.isDirectory(),
      isFile: facts.value.isFile(),
      mode: facts.value.mode,
      size: facts.value.size,
    }),
    ...(facts.error && { statError: facts.error }),
    readable: !reading.error,
    ...(reading.error && { readableError: reading.error }),
    writable: !writing.error,
    ...(writing.error && { writableError: writing.error }),
  }
}

export type DatabaseOpenDiagnostics = {
  readonly dbPath: string
  readonly parentDir: PathDiagnostics
  readonly databaseFile: PathDiagnostics
  readonly walFile: PathDiagnostics
  readonly shmFile: PathDiagnostics
  readonly databaseOpenReadWrite: boolean
  readonly databaseOpenReadWriteError?: string
}

export function getDatabaseOpenDiagnostics(dbPath: string): DatabaseOpenDiagnostics {
  // fileMustExist keeps the check from creating an empty database where there is none. The files
  // are looked at only after this connection has been opened and closed, and a log index held
  // elsewhere can delay that for about three seconds.
  const opening = attempt(() => openSqliteDatabase(dbPath, { fileMustExist: true }).close())
  return {
    dbPath,
    parentDir: getPathDiagnostics(dirname(dbPath)),
    databaseFile: getPathDiagnostics(dbPath),
    walFile: getPathDiagnostics(`${dbPath}-wal`),
    shmFile: getPathDiagnostics(`${dbPath}-shm`),
    databaseOpenReadWrite: !opening.error,
    ...(opening.error && { databaseOpenReadWriteError: opening.error }),
  }
}

function attempt<Value>(work: () => Value): { value?: Value; error?: string } {
  try {
    return { value: work() }
  } catch (error) {
    return { error: messageOf(error) }
  }
}
