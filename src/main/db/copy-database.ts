import { closeSync, fdatasyncSync, openSync } from 'node:fs'
import { keepCacheSmall, openSnapshot } from './open-database'

const PAGES_PER_STEP = 512

/**
 * Copies a database that may be in use, as it was at one moment. Without a snapshot, every write of
 * somebody else would make SQLite begin again.
 */
export async function copyDatabaseFile(source: string, target: string): Promise<void> {
  const connection = openSnapshot(source)
  const progress = () => {
    flush(target)
    return PAGES_PER_STEP
  }
  try {
    keepCacheSmall(connection)
    await connection.backup(target, { progress })
  } finally {
    connection.close()
  }
}

/** Step by step: whoever saves meanwhile would have to wait for one great flush at the end. */
function flush(path: string) {
  const file = openSync(path, 'r+')
  fdatasyncSync(file)
  closeSync(file)
}
