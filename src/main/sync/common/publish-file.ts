import { constants } from 'node:fs'
import { copyFile, rename, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { retryFilesystemOperation } from '@main/storage/filesystem-retry'
import { hashFile } from '@main/storage/media-files'
import { createFolderBelow, flushFile, pathExists, removePath } from '@main/storage/paths'
import { PENDING_SUFFIX } from './constants'
import { chosenFolderOf } from './folder-layout'

export type FileSource =
  | { readonly copyFrom: string; readonly sha256: string }
  | { readonly contents: string | Uint8Array }

/** Makes a file appear whole in the sync folder. A published file is never rewritten. */
export async function publishFile(
  deviceDir: string,
  target: string,
  source: FileSource,
): Promise<void> {
  if (!(await pathExists(target))) await replaceSharedFile(deviceDir, target, source)
}

/** Writes under a hidden name that readers skip, flushes, and renames. */
export async function replaceSharedFile(
  deviceDir: string,
  target: string,
  source: FileSource,
): Promise<void> {
  const pending = join(dirname(target), `.${basename(target)}${PENDING_SUFFIX}`)
  // The drive may have been unplugged since this pass found it available.
  await createFolderBelow(chosenFolderOf(deviceDir), dirname(target))
  await removePath(pending)
  try {
    await writePending(pending, source, basename(target))
    await flushFile(pending)
    await retryFilesystemOperation(() => rename(pending, target))
  } catch (error) {
    // On a full disk, every retry would otherwise leave another partial file.
    await removePath(pending).catch(() => {})
    throw error
  }
}

async function writePending(pending: string, source: FileSource, name: string): Promise<void> {
  if ('contents' in source) return writeFile(pending, source.contents)
  await copyFile(source.copyFrom, pending, constants.COPYFILE_FICLONE)
  if ((await hashFile(pending)) !== source.sha256) {
    throw new Error(`${name} changed while it was published`)
  }
}
