import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { sha256Schema, uuidSchema } from '@shared/sync/snapshot-records'
import { z } from 'zod'
import { readRecordFile, writeCacheFile } from '../common/record-files'
import { snapshotBaseFileSchema, snapshotDeltaFileSchema } from '../format/manifest'
import { describeHashes } from '../format/page-hashes'
import { getSyncStagingDir } from '../state/staging'
import type { PublishChain } from '../worker/publish-chain'

/** The last publish's chain, so that the next one adds a delta instead of a new base. */

const META_FILE = 'meta.json'
const HASHES_FILE = 'page-hashes.bin'

const persistedMetaSchema = z.object({
  snapshotId: uuidSchema,
  databaseSha256: sha256Schema,
  pageSize: z.int().positive(),
  peakSize: z.int().positive(),
  base: snapshotBaseFileSchema,
  deltas: z.array(snapshotDeltaFileSchema),
  schemaVersion: z.int(),
  projects: z.array(z.string()),
})

const inMemory = new Map<string, PublishChain>()

const cacheFolderFor = (uuid: string) => join(getSyncStagingDir(), 'publish-cache', uuid)

export async function readPublishCache(uuid: string): Promise<PublishChain | null> {
  const folder = cacheFolderFor(uuid)
  const known = inMemory.get(folder)
  if (known) return known
  const meta = await readRecordFile(join(folder, META_FILE), persistedMetaSchema)
  const pageHashes = await readFile(join(folder, HASHES_FILE)).catch(() => null)
  if (!meta || !pageHashes) return null
  const { databaseSha256, pageSize, ...chain } = meta
  const database = describeHashes(pageHashes, pageSize)
  return database.sha256 === databaseSha256 ? { ...chain, database, walCursor: null } : null
}

/** A stop between the two files leaves a pair whose root does not match, which reads as no cache. */
export async function writePublishCache(uuid: string, chain: PublishChain): Promise<void> {
  const folder = cacheFolderFor(uuid)
  inMemory.set(folder, chain)
  const { database, walCursor: _, ...rest } = chain
  const meta = { ...rest, databaseSha256: database.sha256, pageSize: database.pageSize }
  await writeCacheFile(join(folder, HASHES_FILE), database.pageHashes)
  await writeCacheFile(join(folder, META_FILE), JSON.stringify(meta))
}

/** After the live database was replaced, its log no longer continues the last publish. */
export function forgetWalCursor(uuid: string): void {
  inMemory.delete(cacheFolderFor(uuid))
}
