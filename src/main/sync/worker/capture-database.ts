/*
 * Works out what a publish must add for the live database: nothing, one delta, or a new compressed
 * base. It first tries the pages written to the write-ahead log since the chain's cursor; when
 * that path gives null, it reads and hashes a consistent image of the whole database. Both paths
 * compare the resulting hash with the one at which nothing needs publishing. A change comes back
 * with a new chain, whose page hashes and cursor are what a later capture starts from.
 */
import { createHash } from 'node:crypto'
import { closeSync, fdatasyncSync, openSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { DatabaseIntegrityError, runSqliteQuickCheck } from '@main/db/integrity'
import { READ_ONLY, withSqliteDatabase } from '@main/db/open-database'
import { SNAPSHOT_BASE_EXTENSION } from '../common/constants'
import { describeFile } from '../common/file-signature'
import { readManifestFacts } from '../format/database-facts'
import { chunksOfImage } from '../format/file-image'
import {
  applyPagesToHashes,
  type DatabaseImage,
  type DatabasePageHashes,
  diffPageHashes,
  hashDatabase,
} from '../format/page-hashes'
import { compressChunks } from '../format/zstd'
import { type LiveDatabase, withLiveImage } from './live-image'
import { type ChainFiles, extendChain, type PublishChain } from './publish-chain'
import { readWalDelta, snapshotWalCursor } from './wal-cursor'

export type CaptureInput = LiveDatabase & {
  readonly snapshotId: string
  /** The root at which there is nothing to publish; none when the publish must happen. */
  readonly unchangedSha256: string | undefined
  /**
   * Null forces a capture in full that ends in a new base, since there is nothing to measure a
   * delta against.
   */
  readonly chain: PublishChain | null
}

export type DatabaseChange =
  | { readonly status: 'unchanged'; readonly databaseSha256: string }
  | {
      /**
       * Can come with added set to null: when a publish must happen although the database equals
       * the chain's, extendChain keeps the files as they are.
       */
      readonly status: 'changed'
      readonly chain: PublishChain
      /** A source to copy from is a staged file, which the caller removes. */
      readonly added: ChainFiles['added']
    }

/** What a publish has to add for the live database. */
export const captureChange = async (input: CaptureInput): Promise<DatabaseChange> =>
  readWalChange(input) ?? captureWholeDatabase(input)

/** Takes time in proportion to what was written since the last publish. Null: capture in full. */
function readWalChange(input: CaptureInput): DatabaseChange | null {
  const { chain, databasePath, snapshotId, unchangedSha256 } = input
  // Without a chain, a cursor or a usable log, the whole database has to be read.
  const written = chain?.walCursor && readWalDelta(databasePath, chain.walCursor)
  if (!chain || !written) return null
  const { pages, cursor: walCursor } = written
  // Starts from the stored page hashes and replaces those of the written pages, so the rest of the
  // database is not read.
  const database = applyPagesToHashes(chain.database, walCursor.position.pageCount, pages)
  if (database.sha256 === unchangedSha256) {
    return { status: 'unchanged', databaseSha256: database.sha256 }
  }
  const facts = withSqliteDatabase(databasePath, READ_ONLY, readManifestFacts)
  // A changed schema goes through the full capture, which also runs the integrity check that this
  // path leaves out.
  if (facts.schemaVersion !== chain.schemaVersion) return null
  const extended = extendChain(chain, snapshotId, database, {
    count: pages.length,
    read: () => pages,
  })
  // A refusal here is not yet a new base: the full capture tries again with just the pages whose
  // hashes differ.
  if (!extended) return null
  const { added, ...files } = extended
  return {
    status: 'changed',
    added,
    chain: { snapshotId, database, walCursor, ...facts, ...files },
  }
}

function captureWholeDatabase(input: CaptureInput): Promise<DatabaseChange> {
  const { databasePath, snapshotId, unchangedSha256 } = input
  // Taken before the image is opened, so it cannot describe a file newer than the state that gets
  // hashed.
  const signature = describeFile(databasePath)
  return withLiveImage(input, (image, connection): DatabaseChange => {
    const database = hashDatabase(image)
    // Returns before the integrity check and before anything is staged, so an unchanged database
    // costs only the hashing.
    if (database.sha256 === unchangedSha256) {
      return { status: 'unchanged', databaseSha256: database.sha256 }
    }
    // Recorded first: the longer it waits, the likelier a save comes between and spoils it.
    const walCursor = snapshotWalCursor(databasePath, database, signature)
    const check = runSqliteQuickCheck(connection)
    // Thrown before a file is staged, so a database that fails the check is not published.
    if (check.status !== 'ok') throw new DatabaseIntegrityError('snapshot', check.messages)
    const facts = readManifestFacts(connection)
    // Both read from the image, so they must finish inside this callback, while it is still open.
    const { added, ...files } = makeDelta(input, image, database) ?? stageBase(input, image)
    return {
      status: 'changed',
      added,
      chain: { snapshotId, database, walCursor, ...facts, ...files },
    }
  })
}

function makeDelta(
  { chain, snapshotId }: CaptureInput,
  image: DatabaseImage,
  database: DatabasePageHashes,
): ChainFiles | null {
  if (!chain) return null
  const { pageSize, pageHashes } = database
  const indexes = diffPageHashes(chain.database.pageHashes, pageHashes)
  // Put off until extendChain has passed its cheap limits. Of 1000 pages, 250 changed ones may
  // still become a delta; at 251 it returns null without reading any.
  const read = () =>
    indexes.map(index => ({ index, data: Buffer.from(image.read(index * pageSize, pageSize)) }))
  return extendChain(chain, snapshotId, database, { count: indexes.length, read })
}

/** A save that meets one large flush has to wait for all of it. */
const FLUSH_EVERY_BYTES = 4 * 1024 * 1024

function stageBase({ stagingDir, snapshotId }: CaptureInput, image: DatabaseImage): ChainFiles {
  const name = snapshotId + SNAPSHOT_BASE_EXTENSION
  const copyFrom = join(stagingDir, name)
  const digest = createHash('sha256')
  let size = 0
  let flushed = 0
  const file = openSync(copyFrom, 'w')
  try {
    // Each piece is written, hashed and counted in one go, so hash and size describe the
    // compressed file, which is what stageArchive compares on the reading side.
    compressChunks(chunksOfImage(image), piece => {
      writeFileSync(file, piece)
      digest.update(piece)
      size += piece.length
      // Counts from the last flush. With pieces of 3 MiB, the first returns here, the second
      // reaches 6 MiB and flushes, and the third returns again.
      if (size - flushed < FLUSH_EVERY_BYTES) return
      fdatasyncSync(file)
      flushed = size
    })
  } catch (error) {
    closeSync(file)
    // The caller removes only files that a result names, so a partial one has to go here.
    rmSync(copyFrom, { force: true })
    throw error
  }
  closeSync(file)
  const sha256 = digest.digest('hex')
  // The chain begins anew: no deltas, and the peak is the uncompressed size of this image, whereas
  // the base's own size is that of the archive.
  return {
    base: { file: name, sha256, size },
    deltas: [],
    peakSize: image.size,
    added: { name, source: { copyFrom, sha256 } },
  }
}
