/*
 * Rebuilds a published database at a target path from a compressed base and a list of page deltas,
 * then checks it. The base comes from a local cache if possible; if that attempt fails in any way,
 * a second one starts over from the archive in the snapshots folder. Deltas are written into the
 * target in place, and the size and hash of the result must match the manifest before its contents
 * are examined. Results tell files that may still be arriving from ones that are invalid, while
 * disk errors during decompression are thrown.
 */
import { closeSync, constants, ftruncateSync, openSync, writeFileSync, writeSync } from 'node:fs'
import { copyFile, mkdir, readFile, rm, stat, statfs } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { hashFile } from '@main/storage/media-files'
import { hashString } from '@main/utils/hash'
import { SNAPSHOT_BASE_EXTENSION } from '../common/constants'
import { chunksOfImage, withFileImage } from '../format/file-image'
import type { SnapshotDatabaseFile, SnapshotManifest } from '../format/manifest'
import { chainSizeCap, decodePageDelta, deltaSizeCap, type PageDelta } from '../format/page-delta'
import { hashDatabase } from '../format/page-hashes'
import { decompressChunks } from '../format/zstd'
import { type ExpectedIdentity, findDatabaseIssues } from './verify-database'

export type AssembleInput = ExpectedIdentity & {
  /** Its folder exists and is this task's alone. */
  readonly targetPath: string
  /**
   * Base archive and deltas are both looked up here by the file names in the manifest.
   */
  readonly snapshotsDir: string
  readonly database: SnapshotManifest['database']
  /** Keeps the newest decompressed base of the publishing computer. */
  readonly cachedBaseDir?: string | undefined
}

export type AssembleResult =
  | { readonly status: 'ok' }
  /** A file is missing, or does not match its hash yet. */
  | { readonly status: 'arriving' }
  | { readonly status: 'invalid'; readonly issues: readonly string[] }

const OK = { status: 'ok' } as const
const ARRIVING = { status: 'arriving' } as const
const invalid = (issue: string) => ({ status: 'invalid', issues: [issue] }) as const
const DAMAGED_BASE = invalid('base archive is damaged or exceeds its size limit')
const CORRUPT_DELTA = invalid('corrupt page delta')
const HASH_MISMATCH = invalid('assembled database hash mismatch')

/** Builds a snapshot's database and proves it. Failures of this computer's own disk are thrown. */
export async function assembleAndVerify(input: AssembleInput): Promise<AssembleResult> {
  const fromCache = await assemble(input, copyCachedBase)
  // Any failure of the cached attempt leads here, even a delta that is still arriving, and only
  // this second result is reported. Placing the base again overwrites the target, so deltas
  // applied by the first attempt leave no trace.
  const result = fromCache.status === 'ok' ? fromCache : await assemble(input, decompressBase)
  if (result.status !== 'ok') return result
  const issues = findDatabaseIssues(input.targetPath, input)
  return issues.length > 0 ? { status: 'invalid', issues } : OK
}

async function assemble(
  input: AssembleInput,
  placeBase: (input: AssembleInput) => Promise<AssembleResult>,
): Promise<AssembleResult> {
  const base = await placeBase(input)
  if (base.status !== 'ok') return base
  // The order matters: a later delta may replace pages that an earlier one wrote, and each sets
  // the file's length anew.
  for (const delta of input.database.deltas) {
    const applied = await applyDeltaFile(input, delta)
    if (applied.status !== 'ok') return applied
  }
  // Only the end state is compared, which also catches a cached base that has gone bad.
  return hasExpectedHash(input) ? OK : HASH_MISMATCH
}

/**
 * Named by the hash of the compressed archive, so a cached copy of a different base is simply not
 * found.
 */
const cachedBasePathFor = (folder: string, { database }: AssembleInput) =>
  join(folder, `${database.base.sha256}.db`)

/**
 * Shares the blocks where the file system supports copy-on-write and copies in full elsewhere.
 * Either way, later writes to the target leave the source as it was.
 */
const clone = (source: string, target: string) =>
  copyFile(source, target, constants.COPYFILE_FICLONE)

async function copyCachedBase(input: AssembleInput): Promise<AssembleResult> {
  // This status is not shown to the caller; it only sends assembleAndVerify on to the archive.
  if (!input.cachedBaseDir) return DAMAGED_BASE
  return clone(cachedBasePathFor(input.cachedBaseDir, input), input.targetPath).then(
    () => OK,
    () => DAMAGED_BASE,
  )
}

async function decompressBase(input: AssembleInput): Promise<AssembleResult> {
  const { targetPath, database } = input
  // The copy is hashed and decompressed: the original may change between the two.
  const archive = join(dirname(targetPath), `base${SNAPSHOT_BASE_EXTENSION}`)
  try {
    if (!(await stageArchive(input, archive))) return ARRIVING
    // Without deltas the base is the finished database, so its size is the limit. With deltas it
    // may have been larger, since a delta can shorten the file.
    const cap = database.deltas.length > 0 ? chainSizeCap(database.size) : database.size
    await assertRoomFor(targetPath, cap)
    decompressFile(archive, targetPath, cap)
  } catch (error) {
    // System codes such as ENOSPC or EIO match and are thrown on as trouble with the disk. Codes
    // that begin with ERR_ contain an underscore, do not match, and count as a damaged archive.
    if (error instanceof Error && 'code' in error && /^E[A-Z0-9]+$/.test(`${error.code}`))
      throw error
    return DAMAGED_BASE
  } finally {
    await rm(archive, { force: true }).catch(() => {})
  }
  // Has to happen before assemble applies the deltas, while the target is still the bare base. A
  // failure costs no more than another decompression next time.
  await cacheBase(input).catch(() => {})
  return OK
}

async function stageArchive({ snapshotsDir, database: { base } }: AssembleInput, archive: string) {
  const source = join(snapshotsDir, base.file)
  try {
    // The size is the cheap test, and spares copying and hashing a file that has arrived only in
    // part.
    if ((await stat(source)).size !== base.size) return false
    await clone(source, archive)
    return (await hashFile(archive)) === base.sha256
  } catch (error) {
    // A full disk would not be cured by waiting for the file, so it must not pass as arriving.
    if (error instanceof Error && 'code' in error && error.code === 'ENOSPC') throw error
    return false
  }
}

/** The cap comes from the manifest too, and a full disk would keep the writer from saving. */
async function assertRoomFor(path: string, bytes: number): Promise<void> {
  const { bavail, bsize } = await statfs(dirname(path))
  if (bytes <= bavail * bsize) return
  // The code makes decompressBase throw this on instead of calling the archive damaged.
  throw Object.assign(new Error(`No room for a database of ${bytes} bytes`), { code: 'ENOSPC' })
}

function decompressFile(source: string, target: string, cap: number): void {
  const file = openSync(target, 'w')
  try {
    // Writing to an open descriptor continues at its current position, so the pieces follow one
    // another.
    withFileImage(source, archive =>
      decompressChunks(chunksOfImage(archive), cap, piece => writeFileSync(file, piece)),
    )
  } finally {
    closeSync(file)
  }
}

async function cacheBase(input: AssembleInput): Promise<void> {
  const folder = input.cachedBaseDir
  if (!folder) return
  // Clears the whole folder, so no more than one base is kept.
  await rm(folder, { recursive: true, force: true })
  await mkdir(folder, { recursive: true })
  await clone(input.targetPath, cachedBasePathFor(folder, input))
}

async function applyDeltaFile(
  { snapshotsDir, targetPath, database }: AssembleInput,
  { file, sha256 }: SnapshotDatabaseFile,
): Promise<AssembleResult> {
  const path = join(snapshotsDir, file)
  const cap = deltaSizeCap(database.size)
  const facts = await stat(path).catch(() => null)
  // Refused before it is read into memory. A missing file or a wrong hash below means arriving;
  // once the hash matches, a delta that cannot be decoded is corrupt for good.
  if (facts && facts.size > cap) return CORRUPT_DELTA
  const bytes = facts?.isFile() && (await readFile(path).catch(() => null))
  if (!bytes || hashString(bytes) !== sha256) return ARRIVING
  const delta = decodeOrNull(bytes, cap)
  // The page count field alone could claim 256 TiB.
  if (!delta || delta.pageCount * delta.pageSize > chainSizeCap(database.size)) return CORRUPT_DELTA
  applyPageDelta(targetPath, delta)
  return OK
}

function decodeOrNull(bytes: Buffer, cap: number): PageDelta | null {
  try {
    return decodePageDelta(bytes, cap)
  } catch {
    return null
  }
}

function applyPageDelta(path: string, { pageSize, pageCount, pages }: PageDelta): void {
  const file = openSync(path, 'r+')
  try {
    for (const { index, data } of pages) {
      for (let done = 0; done < pageSize; ) {
        // A write may take fewer bytes than asked, so the loop goes on from where it stopped. With
        // pages of 4096 bytes, index 3 starts at byte 12288.
        done += writeSync(file, data, done, pageSize - done, index * pageSize + done)
      }
    }
    // Fits the file to the new page count: 10 pages of 4096 bytes leave 40960 bytes, and anything
    // beyond is cut off.
    ftruncateSync(file, pageCount * pageSize)
  } finally {
    closeSync(file)
  }
}

function hasExpectedHash({ targetPath, database }: AssembleInput): boolean {
  try {
    const { size, sha256 } = withFileImage(targetPath, hashDatabase)
    return size === database.size && sha256 === database.sha256
  } catch {
    // A file that cannot be read or hashed is treated as a mismatch.
    return false
  }
}
