import { cp } from 'node:fs/promises'
import { join } from 'node:path'
import { walkFileSizes } from '../../storage/file-sizes'
import { hashFile, writeMediaFile } from '../../storage/media-files'
import { pathExists } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'

const REMOVED_MEDIA_DIR_NAME = 'removed-media'
const REPLACED_MEDIA_DIR_NAME = 'replaced-media'

/** Pictures that went when changes of another computer came. What is there now stays as it is. */
export async function restoreRemovedMedia(backupFolder: string, dataFolder: string): Promise<void> {
  const removed = join(backupFolder, REMOVED_MEDIA_DIR_NAME)
  if (await pathExists(removed)) await cp(removed, dataFolder, { recursive: true, force: false })
}

/**
 * Pictures that another version has overwritten since. What they overwrite now goes into `keptIn`, so
 * that this restore can be undone like any other.
 */
export async function restoreReplacedMedia(
  backupFolder: string,
  dataFolder: string,
  keptIn: string,
): Promise<void> {
  const replaced = join(backupFolder, REPLACED_MEDIA_DIR_NAME)
  for await (const { path } of walkFileSizes(replaced)) {
    const source = join(replaced, path)
    const target = join(dataFolder, path)
    const kept = join(keptIn, REPLACED_MEDIA_DIR_NAME, path)
    await restoreFile(source, target, kept).catch(error =>
      debugLogger.backup('warn', `A restored backup lacks the file ${path}`, error),
    )
  }
}

async function restoreFile(source: string, target: string, kept: string): Promise<void> {
  if (await pathExists(target)) {
    if ((await hashFile(source)) === (await hashFile(target))) return
    await writeMediaFile(target, kept)
  }
  await writeMediaFile(source, target)
}
