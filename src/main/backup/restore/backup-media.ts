import { cp, lstat } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { walkFileSizes } from '../../storage/file-sizes'
import { hashFile, writeMediaFile } from '../../storage/media-files'
import { pathExists } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'
import { readUsableMediaList } from '../media/media-list'
import { storedMediaPath } from '../media/media-store'

export const REMOVED_MEDIA_DIR_NAME = 'removed-media'
export const REPLACED_MEDIA_DIR_NAME = 'replaced-media'

/** Pictures that went when changes of another computer came. What is there now stays as it is. */
export async function restoreRemovedMedia(backupFolder: string, dataFolder: string): Promise<void> {
  const removed = join(backupFolder, REMOVED_MEDIA_DIR_NAME)
  if (await pathExists(removed)) await cp(removed, dataFolder, { recursive: true, force: false })
}

type StoredFile = {
  /** Below the data folder. */
  readonly path: string
  readonly source: string
}

/** The copy is gone from beside the backup, or this disk can't have a file of that name. */
const NEVER_POSSIBLE = new Set(['ENOENT', 'EINVAL', 'ENAMETOOLONG'])

/**
 * Pictures and songs that are gone, such as all of them on a new computer. Returns those that are there
 * and were written since. It fails while the database is still the old one: the writer can make room on
 * the disk, or connect it, and try again.
 */
export async function restoreMissingMedia(
  backupFolder: string,
  dataFolder: string,
): Promise<StoredFile[]> {
  const writtenSince: StoredFile[] = []
  for (const { path, stored, modifiedAt } of (await readUsableMediaList(backupFolder)) ?? []) {
    if (!stored) continue
    const source = storedMediaPath(dirname(backupFolder), stored)
    const target = join(dataFolder, path)
    const facts = (await pathExists(target)) && (await lstat(target))
    if (!facts) await writeMediaFile(source, target).catch(warnIfNeverPossible)
    else if (facts.mtimeMs !== modifiedAt) writtenSince.push({ path, source })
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
  writtenSince: readonly StoredFile[],
): Promise<void> {
  const replaced = join(backupFolder, REPLACED_MEDIA_DIR_NAME)
  const restore = ({ path, source }: StoredFile) =>
    restoreFile(source, join(dataFolder, path), join(keptIn, REPLACED_MEDIA_DIR_NAME, path)).catch(
      warn,
    )
  try {
    for (const file of writtenSince) await restore(file)
    for await (const { path } of walkFileSizes(replaced)) {
      await restore({ path, source: join(replaced, path) })
    }
  } catch (error) {
    warn(error)
  }
}

function warnIfNeverPossible(error: NodeJS.ErrnoException): void {
  if (!NEVER_POSSIBLE.has(error.code ?? '')) throw error
  warn(error)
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
