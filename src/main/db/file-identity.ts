import { statSync } from 'node:fs'
import { STORAGE_FAILURE_MESSAGES } from '@shared/storage/storage-failures'

/** SQLite goes on writing to an open file that has lost its name, and reports success. */
export class DatabaseMovedError extends Error {
  override readonly name = 'DatabaseMovedError'

  constructor() {
    super(STORAGE_FAILURE_MESSAGES.moved)
  }
}

/** Device and inode of the database and its WAL: changes when either is deleted or replaced. */
export const readDatabaseFileIdentity = (path: string) =>
  `${identityOf(path)} ${identityOf(`${path}-wal`)}`

function identityOf(path: string): string {
  try {
    const { dev, ino } = statSync(path, { bigint: true })
    return `${dev}:${ino}`
  } catch {
    return 'missing'
  }
}
