import { extname, join } from 'node:path'
import { readDirNames } from '../../storage/folder-access'
import { hashFile, writeMediaFile } from '../../storage/media-files'
import { removePath } from '../../storage/paths'
import { debugLogger } from '../../utils/logger'
import { type BackupMediaFile, readMediaList } from './media-list'

/**
 * Beside the backups lies one copy of each picture and song that any of them needs, named by its
 * content. A backup itself only lists them.
 */
const MEDIA_STORE_DIR_NAME = 'media'

export const isMediaStore = (name: string) => name === MEDIA_STORE_DIR_NAME

export const mediaStoreOf = (backupsFolder: string) => join(backupsFolder, MEDIA_STORE_DIR_NAME)

export const storedMediaPath = (backupsFolder: string, stored: string) =>
  join(mediaStoreOf(backupsFolder), stored)

export const listStoredMedia = async (backupsFolder: string) =>
  new Set(await readDirNames(mediaStoreOf(backupsFolder)))

const EXTENSION = /^\.[a-z0-9]{1,10}$/

/** Returns the stored name. With its extension, the writer can look at a stored picture. */
export async function storeMedia(
  file: string,
  backupsFolder: string,
  present: Set<string>,
): Promise<string> {
  const extension = extname(file).toLowerCase()
  const name = (await hashFile(file)) + (EXTENSION.test(extension) ? extension : '')
  if (!present.has(name)) await writeMediaFile(file, storedMediaPath(backupsFolder, name))
  present.add(name)
  return name
}

export const isStored = ({ stored }: BackupMediaFile, present: ReadonlySet<string>) =>
  stored !== undefined && present.has(stored)

/**
 * Removes what no backup in the folder lists any more, listed in the catalog or not. With a list that
 * can't be read, nothing goes: it may name any file.
 */
export async function pruneMediaStore(backupsFolder: string): Promise<void> {
  try {
    const present = await listStoredMedia(backupsFolder)
    if (present.size === 0) return
    for (const name of await readDirNames(backupsFolder)) {
      const files = await readMediaList(join(backupsFolder, name))
      for (const { stored } of files ?? []) if (stored) present.delete(stored)
    }
    for (const name of present) await removePath(storedMediaPath(backupsFolder, name))
  } catch (error) {
    debugLogger.backup('warn', 'Could not remove media that no backup needs', error)
  }
}
