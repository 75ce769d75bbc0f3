import { getProjectDir } from '../../storage/setup-record'
import { debugLogger } from '../../utils/logger'
import { listBackupsUnsafe } from '../catalog'
import {
  listMedia,
  readUsableMediaList,
  storedNames,
  withStoredNames,
  writeMediaList,
} from './media-list'

/**
 * Writes down which pictures and songs belong to a backup. Those that an earlier one had are stored
 * already; `storeBackupMediaUnsafe` copies the others. A backup of the texts never fails for a picture.
 */
export async function listBackupMedia(backupFolder: string): Promise<void> {
  try {
    const files = await listMedia(await getProjectDir())
    await writeMediaList(backupFolder, withStoredNames(files, storedNames(await readNewestList())))
  } catch (error) {
    debugLogger.backup('warn', 'Could not list the pictures and songs for a backup', error)
  }
}

async function readNewestList() {
  for (const { path } of await listBackupsUnsafe()) {
    const files = await readUsableMediaList(path)
    if (files) return files
  }
  return []
}
