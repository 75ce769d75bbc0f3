import { lstat } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { hashFile, writeMediaFile } from '../../storage/media-files'
import { pathExists } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'
import { readUsableMediaList } from '../media/media-list'
import { storedContent, storedMediaPath } from '../media/media-store'
import { type BackupFile, copyFromBackup, filesInBackup } from './backup-files'

export const REMOVED_MEDIA_DIR_NAME = 'removed-media'
export const REPLACED_MEDIA_DIR_NAME = 'replaced-media'

/** This disk can't have a file of that name. */
const NEVER_POSSIBLE = new Set(['ENOENT', 'EINVAL', 'ENAMETOOLONG'])

/**
 * Pictures and songs that are gone, such as all of them on a new computer. Returns those that are there
 * and were written since. It fails while the database is still the old one: the writer can make room on
 * the disk, or connect it, and try again.
 */
export async function restoreMissingMedia(
  backupFolder: string,
  dataFolder: string,
): Promise<BackupFile[]> {
  const writtenSince: BackupFile[] = []
  const isThere = (path: string) => pathExists(join(dataFolder, path))
  const restoreMissing = (file: BackupFile) =>
    putBack(file, dataFolder).catch(error => {
      if (!NEVER_POSSIBLE.has(error.code)) throw error
      warn(error)
    })
  for (const listed of (await readUsableMediaList(backupFolder)) ?? []) {
    const { path, stored, modifiedAt } = listed
    if (!stored) continue
    const source = storedMediaPath(dirname(backupFolder), stored)
    const file = { ...storedContent(stored, listed), path, source }
    if (!(await isThere(path))) await restoreMissing(file)
    else if ((await lstat(join(dataFolder, path))).mtimeMs !== modifiedAt) writtenSince.push(file)
  }
  // they went when changes of another computer came, maybe before they were stored
  for await (const file of filesInBackup(join(backupFolder, REMOVED_MEDIA_DIR_NAME))) {
    if (!(await isThere(file.path))) await restoreMissing(file)
  }
  return writtenSince
}

/**
 * Pictures that another version has overwritten since, and those `writtenSince` where they differ. What
 * they overwrite now goes into `keptIn`, so that this restore can be undone like any other. The database
 * is back already: a picture that can't follow is no reason to call the restore failed.
 */
export async function restoreReplacedMedia(
  backupFolder: string,
  dataFolder: string,
  keptIn: string,
  writtenSince: readonly BackupFile[],
): Promise<void> {
  const restore = async (file: BackupFile) => {
    const target = join(dataFolder, file.path)
    if (await pathExists(target)) {
      if ((await hashFile(target)) === file.sha256) return
      await writeMediaFile(target, join(keptIn, REPLACED_MEDIA_DIR_NAME, file.path))
    }
    await putBack(file, dataFolder)
  }
  try {
    for (const file of writtenSince) await restore(file).catch(warn)
    for await (const file of filesInBackup(join(backupFolder, REPLACED_MEDIA_DIR_NAME))) {
      await restore(file).catch(warn)
    }
  } catch (error) {
    warn(error)
  }
}

async function putBack(file: BackupFile, dataFolder: string): Promise<void> {
  const isWhole = await copyFromBackup(file, dataFolder)
  if (!isWhole) warn(`${file.path} is damaged or gone`)
}

const warn = (reason: unknown) =>
  debugLogger.backup('warn', 'A picture of the restored backup could not be put back', reason)
