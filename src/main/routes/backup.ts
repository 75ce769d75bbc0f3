/*
 * Connects pages to backups, the local copy folder, the search for a lost or former workspace, and
 * storage usage. The shell supplies the dialogs, the trash and the folder display, while the two
 * status checks from the caller are passed on as they are. Handlers that change the copy settings
 * wait for the change and then read the settings again, so that the page gets the state that
 * follows it.
 */
import type { Shell } from '@desktop-shell'
import { chooseCopyFolder, showCopyFolder } from '@main/api/backup/choose-copy-folder'
import { restoreWorkspace } from '@main/api/backup/restore-backup'
import {
  createBackupByHand,
  deleteBackup,
  getBackupStats,
  getLocalBackupCopySettings,
  listBackups,
  setLocalBackupCopyEnabled,
  setLocalBackupCopyFolder,
  syncLocalBackupCopies,
} from '@main/backup/backups'
import { findFormerWorkspace, findLostWorkspace } from '@main/backup/copies/lost-workspace'
import {
  getReclaimableStorage,
  locateReclaimableItem,
  trashReclaimableStorage,
} from '@main/backup/usage/reclaimable-storage'
import { getStorageUsage } from '@main/backup/usage/storage-usage'
import { checked } from '@main/ipc/handler-table'
import { syncAnew } from '@main/sync/setup/sync-switch'
import { findWorkspaceSyncDir } from '@main/sync/state/sync-folder'
import { getAppVersion } from '@main/utils/app-version'
import { z } from 'zod'

export type BackupRouteOptions = {
  readonly shell: Shell
  readonly getDailyBackupError: () => Promise<string | null>
  readonly isMigratedWithoutBackup: () => Promise<boolean>
}

/**
 * A path has 1 to 4096 characters. The list to be trashed holds up to 1000 of them and may be
 * empty.
 */
const itemPathSchema = z.string().min(1).max(4096)

export const createBackupIpcHandlers = ({
  shell,
  getDailyBackupError,
  isMigratedWithoutBackup,
}: BackupRouteOptions) => ({
  getDailyBackupError,
  isMigratedWithoutBackup,

  createBackup: checked([z.string()], description =>
    reported('Failed to create backup:', createBackupByHand(description, getAppVersion())),
  ),
  listBackups: () => reported('Failed to list backups:', listBackups()),
  restoreBackup: checked([z.string()], restoreWorkspace),
  deleteBackup: checked([z.string()], async id => {
    // Awaited, so that success is answered only once the deletion has gone through; a failure
    // rejects before the return.
    await reported('Failed to delete backup:', deleteBackup(id))
    return { success: true }
  }),
  getBackupStats: () => reported('Failed to get backup stats:', getBackupStats()),

  getLocalBackupCopySettings,
  setLocalBackupCopyEnabled: checked([z.boolean()], async enabled => {
    await setLocalBackupCopyEnabled(enabled)
    return getLocalBackupCopySettings()
  }),
  chooseLocalBackupCopyFolder: () => chooseCopyFolder(shell),
  resetLocalBackupCopyFolder: async () => {
    await setLocalBackupCopyFolder()
    // Comes after the awaited change, so that syncing starts anew with the folder setting already
    // reset.
    syncAnew()
    return getLocalBackupCopySettings()
  },
  syncLocalBackupCopies: async () => {
    await syncLocalBackupCopies()
    return getLocalBackupCopySettings()
  },
  findLostWorkspace,
  findFormerWorkspace,
  showLocalBackupCopyFolder: () => showCopyFolder(shell),

  // The sync folder is looked up for each request, not once when the handlers are made.
  getStorageUsage: () => getStorageUsage(findWorkspaceSyncDir()),
  getReclaimableStorage,
  trashReclaimableStorage: checked([z.array(itemPathSchema).max(1000)], paths =>
    trashReclaimableStorage(paths, shell.moveToTrash),
  ),
  showReclaimableItem: checked([itemPathSchema], async path =>
    shell.showInFolder(await locateReclaimableItem(path)),
  ),
})

/** A page gets only the message; what else there is to know stands in the console. */
async function reported<Result>(message: string, work: Promise<Result>): Promise<Result> {
  try {
    // The `await` matters: with a bare `return work`, a rejection would bypass the catch and leave
    // nothing in the console.
    return await work
  } catch (error) {
    console.error(message, error)
    throw error
  }
}
