import { getSqliteConnection, readOpenDatabaseChangeCount } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import type { SqliteConnection } from '@main/db/open-database'
import { describeFile } from '../common/file-signature'
import { syncThread } from '../worker/sync-thread'
import { getSyncStagingDir } from './staging'

type Observation = { readonly connection: SqliteConnection; readonly signature: string }

let memo: (Observation & { readonly sha256: string }) | null = null

/** Any write through the connection moves the count; any other write moves a file signature. */
function observe(): Observation {
  const connection = getSqliteConnection()
  const path = getDatabasePath()
  const parts = [readOpenDatabaseChangeCount(), describeFile(path), describeFile(`${path}-wal`)]
  return { connection, signature: parts.join('|') }
}

const isSame = (one: Observation, other: Observation) =>
  one.connection === other.connection && one.signature === other.signature

/** Runs work that learns the live database's hash, and remembers it unless something wrote meanwhile. */
export async function rememberingLiveHash<Result>(
  work: () => Promise<Result>,
  hashOf: (result: Result) => string,
): Promise<Result> {
  const before = observe()
  const result = await work()
  memo = isSame(before, observe()) ? { ...before, sha256: hashOf(result) } : null
  return result
}

/** The page-hash root of the live database. Every window focus may ask, so it is remembered. */
export async function hashLiveDatabase(): Promise<string> {
  if (memo && isSame(memo, observe())) return memo.sha256
  const live = { databasePath: getDatabasePath(), stagingDir: getSyncStagingDir() }
  return rememberingLiveHash(
    () => syncThread.run('hashLive', live),
    sha256 => sha256,
  )
}
