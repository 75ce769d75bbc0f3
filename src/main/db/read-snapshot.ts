import { debugLogger } from '../utils/logger'
import { CHECKPOINT_PAGES, readOpenDatabase } from './database'
import { getDatabasePath } from './database-path'
import { openSnapshot, type SqliteConnection } from './open-database'
import { moveLogIntoDatabase } from './worker/database-thread'

/**
 * Lets `read` see the workspace as it is now, whatever is written meanwhile. All that waits in SQLite's log
 * until then, and a thread clears it up: the next save would need as long for it as for a thousand others.
 */
export async function withSnapshot<Result>(
  read: (snapshot: SqliteConnection) => Promise<Result>,
): Promise<Result> {
  const path = getDatabasePath()
  const snapshot = openSnapshot(path)
  setCheckpointPages(0)
  try {
    return await read(snapshot)
  } finally {
    snapshot.close()
    await moveLogIntoDatabase(path).catch(error =>
      debugLogger.database('warn', 'Could not shorten the log of the database', error),
    )
    setCheckpointPages(CHECKPOINT_PAGES)
  }
}

const setCheckpointPages = (pages: number) =>
  readOpenDatabase(connection => connection.pragma(`wal_autocheckpoint = ${pages}`))
