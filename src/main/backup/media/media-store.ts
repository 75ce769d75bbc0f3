import { extname, join } from 'node:path'
import { walkFileSizes } from '../../storage/file-sizes'
import { readDirNames } from '../../storage/folder-access'
import { hashFile, type MediaContent, writeMediaFile } from '../../storage/media-files'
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

/** The sizes of the stored files, by name. */
export type StoredMedia = ReadonlyMap<string, number>

export async function listStoredMedia(backupsFolder: string): Promise<Map<string, number>> {
  const sizes = new Map<string, number>()
  for await (const { path, bytes } of walkFileSizes(mediaStoreOf(backupsFolder))) {
    sizes.set(path, bytes)
  }
  return sizes
}

/** What the stored file has to be, by its name and the list of a backup. */
export const storedContent = (stored: string, { size }: BackupMediaFile): MediaContent => ({
  sha256: stored.slice(0, 64),
  size,
})

const EXTENSION = /^\.[a-z0-9]{1,10}$/

/** Returns the stored name. With its extension, the writer can look at a stored picture. */
export async function storeMedia(
  file: string,
  size: number,
  backupsFolder: string,
  present: Map<string, number>,
): Promise<string> {
  const extension = extname(file).toLowerCase()
  const name = (await hashFile(file)) + (EXTENSION.test(extension) ? extension : '')
  if (present.get(name) !== size) await writeMediaFile(file, storedMediaPath(backupsFolder, name))
  present.set(name, size)
  return name
}

/** A file of another size was cut short, by a stick that was pulled out or a cloud that is still at it. */
export const isStored = ({ stored, size }: BackupMediaFile, present: StoredMedia) =>
  stored !== undefined && present.get(stored) === size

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
    for (const name of present.keys()) await removePath(storedMediaPath(backupsFolder, name))
  } catch (error) {
    debugLogger.backup('warn', 'Could not remove media that no backup needs', error)
  }
}
