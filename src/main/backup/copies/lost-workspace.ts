import { getDatabasePath } from '../../db/database-path'
import { pathExists } from '../../storage/paths'
import { checkSetup, getProjectDir } from '../../storage/setup-record'
import type { BackupRecord } from '../backup-record'
import { listBackupsUnsafe } from '../catalog'
import { findBackupsInFolder } from '../found-backups'
import { readWorkspaceUuid } from '../restore/workspace-uuid'
import { getWorkspaceCopyFolder } from './copy-folder'

/** Returns the folder where the database was expected; null unless it is missing. */
export async function findLostWorkspace(): Promise<string | null> {
  if (!checkSetup() || (await pathExists(getDatabasePath()))) return null
  return getProjectDir()
}

/**
 * The backups that the writer can go back to. A workspace that was lost together with its backups
 * still has the copies outside of it.
 */
export async function listRestorableBackupsUnsafe(): Promise<readonly BackupRecord[]> {
  const backups = await listBackupsUnsafe()
  if (backups.length > 0 || readWorkspaceUuid(getDatabasePath()) !== null) return backups
  const copies = await getWorkspaceCopyFolder()
  return copies ? findBackupsInFolder(copies) : []
}
