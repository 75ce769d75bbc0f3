import { getDatabasePath } from '../../db/database-path'
import { readDirNames } from '../../storage/folder-access'
import { pathExists } from '../../storage/paths'
import { checkSetup, getProjectDir } from '../../storage/setup-record'
import { DAILY_BACKUP_ID } from '../backup-folders'
import { getWorkspaceCopyFolder } from './copy-folder'

export type LostWorkspace = {
  /** Where the database was expected. */
  readonly dataFolder: string
  /** Where copies of its daily backups lie; null when there are none. */
  readonly copyFolder: string | null
}

/** Null unless the database of the workspace is missing. */
export async function findLostWorkspace(): Promise<LostWorkspace | null> {
  if (!checkSetup() || (await pathExists(getDatabasePath()))) return null
  const folder = await getWorkspaceCopyFolder()
  const names = folder ? await readDirNames(folder) : []
  const hasCopies = names.some(name => name.startsWith(DAILY_BACKUP_ID))
  return { dataFolder: await getProjectDir(), copyFolder: hasCopies ? folder : null }
}
