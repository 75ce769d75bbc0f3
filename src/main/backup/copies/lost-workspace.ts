import { basename, dirname, join } from 'node:path'
import { getDatabasePath } from '../../db/database-path'
import { readDirNames, readOptionalFile } from '../../storage/folder-access'
import { pathExists } from '../../storage/paths'
import { checkSetup, getProjectDir } from '../../storage/setup-record'
import type { BackupRecord } from '../backup-record'
import { listBackupsOnDiskUnsafe } from '../catalog'
import { findBackupsInFolder } from '../found-backups'
import { readWorkspaceUuid } from '../restore/workspace-uuid'
import { newestFirst } from '../retention'
import { getWorkspaceCopyFolder } from './copy-folder'
import { getCopyRoot } from './copy-preferences'
import { WORKSPACE_NOTE_FILE } from './refresh-copies'

/** Returns the folder where the database was expected; null unless it is missing. */
export async function findLostWorkspace(): Promise<string | null> {
  if (!checkSetup() || (await pathExists(getDatabasePath()))) return null
  return getProjectDir()
}

/**
 * The folder to open when the settings are lost or damaged: that of the workspace backed up last on this
 * computer, or of its copies when it is gone too. Null while the settings name one, or nothing does.
 */
export async function findFormerWorkspace(): Promise<{ folder: string; name: string } | null> {
  const root = checkSetup() ? null : getCopyRoot()
  if (!root) return null
  const former = []
  for (const name of await readDirNames(root)) {
    const copies = join(root, name)
    const dataFolder = (await readOptionalFile(join(copies, WORKSPACE_NOTE_FILE)))?.trim()
    const [newest] = newestFirst(await findBackupsInFolder(copies))
    if (!dataFolder || !newest) continue
    const workspace = dirname(dataFolder)
    const folder = (await pathExists(dataFolder)) ? workspace : copies
    former.push({ folder, name: basename(workspace), timestamp: newest.timestamp })
  }
  return newestFirst(former)[0] ?? null
}

/**
 * The backups that the writer can go back to. A workspace that was lost together with its backups
 * still has the copies outside of it.
 */
export async function listRestorableBackupsUnsafe(): Promise<readonly BackupRecord[]> {
  const backups = await listBackupsOnDiskUnsafe()
  if (backups.length > 0 || readWorkspaceUuid(getDatabasePath()) !== null) return backups
  const copies = await getWorkspaceCopyFolder()
  return copies ? findBackupsInFolder(copies) : []
}
