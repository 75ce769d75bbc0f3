import { mkdirSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { copyDatabaseFile } from '@main/db/copy-database'
import {
  keepCacheSmall,
  READ_ONLY,
  type SqliteConnection,
  withSqliteDatabase,
} from '@main/db/open-database'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { withFileImage } from '../format/file-image'
import { type DatabaseImage, imageOfBuffer } from '../format/page-hashes'

const MAX_SERIALIZED_BYTES = 256 * 1024 * 1024

export type LiveDatabase = {
  readonly databasePath: string
  readonly stagingDir: string
  /** Above this size the database is read from a staged copy instead of from memory. */
  readonly maxSerializedBytes?: number
}

/** One consistent state of a database in use: its bytes, and a connection that sees the same state. */
export async function withLiveImage<Result>(
  { databasePath, stagingDir, maxSerializedBytes = MAX_SERIALIZED_BYTES }: LiveDatabase,
  work: (image: DatabaseImage, connection: SqliteConnection) => Result,
): Promise<Result> {
  mkdirSync(stagingDir, { recursive: true })
  if (estimateDatabaseBytes(databasePath) <= maxSerializedBytes) {
    return inReadTransaction(databasePath, connection =>
      work(imageOfBuffer(connection.serialize()), connection),
    )
  }
  const copy = join(stagingDir, `${uuidV7()}.db`)
  try {
    await copyDatabaseFile(databasePath, copy)
    return withFileImage(copy, image =>
      inReadTransaction(copy, connection => work(image, connection)),
    )
  } finally {
    for (const suffix of ['', '-wal', '-shm']) rmSync(copy + suffix, { force: true })
  }
}

export function inReadTransaction<Result>(
  path: string,
  read: (connection: SqliteConnection) => Result,
): Result {
  return withSqliteDatabase(path, READ_ONLY, connection => {
    keepCacheSmall(connection)
    connection.exec('BEGIN')
    // The first read fixes what the transaction sees.
    connection.pragma('schema_version')
    return read(connection)
  })
}

const sizeOf = (path: string) => statSync(path, { throwIfNoEntry: false })?.size ?? 0

const estimateDatabaseBytes = (path: string) => sizeOf(path) + sizeOf(`${path}-wal`)
