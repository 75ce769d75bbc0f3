import { createHash } from 'node:crypto'
import { constants, createReadStream } from 'node:fs'
import { copyFile, lstat, mkdir, rename, rm } from 'node:fs/promises'
import { dirname } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { retryFilesystemOperation } from './filesystem-retry'
import { isNotFoundError } from './folder-access'
import { flushFile } from './paths'

/** SHA-256 as lower-case hex. */
export async function hashFile(path: string): Promise<string> {
  const digest = createHash('sha256')
  await pipeline(createReadStream(path, { highWaterMark: 1024 * 1024 }), digest)
  return digest.digest('hex')
}

export const MEDIA_PENDING_SUFFIX = '.larkspine-sync.pending'

/** Copies a picture or a song into place; nobody ever sees half of it, after a power cut neither. */
export async function writeMediaFile(source: string, target: string): Promise<void> {
  await copyIntoPlace(source, target, async () => true)
}

/** What a list says of the content of a file. */
export type MediaContent = { readonly sha256: string; readonly size: number }

/**
 * The same for a file in a folder that others can write to, such as a sync folder or a backup. Returns
 * false, and changes nothing, for one that is gone, a link, or not what its list says: it may have been
 * cut short on its way.
 */
export async function takeMedia(
  source: string,
  target: string,
  { sha256, size }: MediaContent,
): Promise<boolean> {
  const facts = await lstat(source).catch(error => {
    if (isNotFoundError(error)) return null
    throw error
  })
  if (!facts?.isFile() || facts.size !== size) return false
  return copyIntoPlace(source, target, async copy => (await hashFile(copy)) === sha256)
}

async function copyIntoPlace(
  source: string,
  target: string,
  isSound: (copy: string) => Promise<boolean>,
): Promise<boolean> {
  const pending = target + MEDIA_PENDING_SUFFIX
  await mkdir(dirname(target), { recursive: true })
  try {
    await copyFile(source, pending, constants.COPYFILE_FICLONE)
    if (!(await isSound(pending))) return false
    await flushFile(pending)
    await retryFilesystemOperation(() => rename(pending, target))
    return true
  } finally {
    await rm(pending, { force: true })
  }
}
