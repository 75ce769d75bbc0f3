import { createHash } from 'node:crypto'
import { constants, createReadStream } from 'node:fs'
import { copyFile, mkdir, rename } from 'node:fs/promises'
import { dirname } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { retryFilesystemOperation } from './filesystem-retry'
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
  const pending = target + MEDIA_PENDING_SUFFIX
  await mkdir(dirname(target), { recursive: true })
  await copyFile(source, pending, constants.COPYFILE_FICLONE)
  await flushFile(pending)
  await retryFilesystemOperation(() => rename(pending, target))
}
