import { statSync } from 'node:fs'
import { STORAGE_FAILURE_MESSAGES } from '@shared/storage/storage-failures'

/** SQLite goes on writing to an open file that has lost its name, and reports success. */
export class DatabaseMovedError extends Error {
  override readonly name = 'DatabaseMovedError'

  constructor() {
    super(STORAGE_FAILURE_MESSAGES.moved)
  }
}

export type DatabaseFile = { readonly identity: string; readonly size: bigint }

/** Device and inode of the database and its WAL: changes when either is deleted or replaced. */
export function readDatabaseFile(path: string): DatabaseFile {
  const database = readFacts(path)
  return { identity: `${database.id} ${readFacts(`${path}-wal`).id}`, size: database.size }
}

/** SQLite makes a database smaller only when it is told to, which this program never does to an open one. */
export const isSameDatabaseFile = (before: DatabaseFile, now: DatabaseFile) =>
  now.identity === before.identity && now.size >= before.size

function readFacts(path: string) {
  try {
    const { dev, ino, size } = statSync(path, { bigint: true })
    return { id: `${dev}:${ino}`, size }
  } catch {
    return { id: 'missing', size: 0n }
  }
}
