import { cp } from 'node:fs/promises'
import { join } from 'node:path'
import { walkFileSizes } from '../../storage/file-sizes'
import { hashFile, writeMediaFile } from '../../storage/media-files'
import { pathExists } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'

export const REMOVED_MEDIA_DIR_NAME = 'removed-media'
export const REPLACED_MEDIA_DIR_NAME = 'replaced-media'

/** Pictures that went when changes of another computer came. What is there now stays as it is. */
export async function restoreRemovedMedia(backupFolder: string, dataFolder: string): Promise<void> {
  const removed = join(backupFolder, REMOVED_MEDIA_DIR_NAME)
  if (await pathExists(removed)) await cp(removed, dataFolder, { recursive: true, force: false })
}

/**
 * Pictures that another version has overwritten since. What they overwrite now goes into `keptIn`, so
 * that this restore can be undone like any other. The database is back already: a picture that can't
 * follow is no reason to call the restore failed.
 */
export async function restoreReplacedMedia(
  backupFolder: string,
  dataFolder: string,
  keptIn: string,
): Promise<void> {
  const replaced = join(backupFolder, REPLACED_MEDIA_DIR_NAME)
  try {
    for await (const { path } of walkFileSizes(replaced)) {
      const kept = join(keptIn, REPLACED_MEDIA_DIR_NAME, path)
      await restoreFile(join(replaced, path), join(dataFolder, path), kept).catch(warn)
    }
  } catch (error) {
    warn(error)
  }
}

const warn = (error: unknown) =>
  debugLogger.backup('warn', 'A picture of the restored backup could not be put back', error)

async function restoreFile(source: string, target: string, kept: string): Promise<void> {
  if (await pathExists(target)) {
    if ((await hashFile(source)) === (await hashFile(target))) return
    await writeMediaFile(target, kept)
  }
  await writeMediaFile(source, target)
}
