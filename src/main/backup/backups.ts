import { runBackupOperation } from '../storage/operation-queue'
import { deleteBackupUnsafe, getBackupStatsUnsafe } from './catalog'
import {
  setLocalBackupCopyEnabledUnsafe,
  setLocalBackupCopyFolderUnsafe,
} from './copies/choose-copy-folder'
import { isChosenCopyFolderMissing } from './copies/copy-folder'
import { getLocalBackupCopySettingsUnsafe } from './copies/copy-settings'
import { listRestorableBackupsUnsafe } from './copies/lost-workspace'
import { syncLocalBackupCopiesUnsafe } from './copies/refresh-copies'
import { type BackupOptions, createBackupUnsafe } from './create-backup'
import {
  addDailyBackupUnsafe,
  createAutomaticDailyBackupUnsafe,
  rotateDailyBackupsUnsafe,
} from './daily-backups'
import { type RestoredBackup, restoreBackupUnsafe } from './restore/restore-backup'
import { pruneAutomaticUpdateBackupsUnsafe } from './retention'

/*
 * What the rest of the main process asks of backups. Each takes one place in the operation queue, from
 * its first step to its last.
 */

export const createBackup = (description: string, version: string, options?: BackupOptions) =>
  runBackupOperation(() => createBackupUnsafe(description, version, options))

export const createDailyBackupIfDue = (version: string, now = Date.now()) =>
  runBackupOperation(() => createAutomaticDailyBackupUnsafe(version, now))

/** The daily backup of a launch. `rotateDailyBackups` follows once the workspace has opened. */
export const addDailyBackup = (version: string, force: boolean) =>
  runBackupOperation(() => addDailyBackupUnsafe(version, Date.now(), force))

export const rotateDailyBackups = () => runBackupOperation(rotateDailyBackupsUnsafe)

export const pruneAutomaticUpdateBackups = (kept: number) =>
  runBackupOperation(() => pruneAutomaticUpdateBackupsUnsafe(kept))

/** `onRestored` runs before any other queued operation sees the restored database. */
export const restoreBackup = (
  id: string,
  version: string,
  onRestored?: (restored: RestoredBackup) => unknown,
) =>
  runBackupOperation(async () => {
    const restored = await restoreBackupUnsafe(id, version)
    await onRestored?.(restored)
  })

export const listBackups = () => runBackupOperation(listRestorableBackupsUnsafe)

export const deleteBackup = (id: string) => runBackupOperation(() => deleteBackupUnsafe(id))

export const getBackupStats = () => runBackupOperation(getBackupStatsUnsafe)

export const setLocalBackupCopyEnabled = (enabled: boolean) =>
  runBackupOperation(() => setLocalBackupCopyEnabledUnsafe(enabled))

export const setLocalBackupCopyFolder = (folder?: string) =>
  runBackupOperation(() => setLocalBackupCopyFolderUnsafe(folder))

/** Queued, so that a copy under way is never reported as missing. */
export const getLocalBackupCopySettings = () => runBackupOperation(getLocalBackupCopySettingsUnsafe)

/** A chosen folder that is gone is no failure here: the settings report "folder-unavailable". */
export const syncLocalBackupCopies = () =>
  runBackupOperation(async () => {
    if (!(await isChosenCopyFolderMissing())) await syncLocalBackupCopiesUnsafe()
  })
