import type { Shell } from '@desktop-shell'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import {
  createBackup,
  deleteBackup,
  getBackupStats,
  getLocalBackupCopySettings,
  listBackups,
  restoreBackup,
  setLocalBackupCopyEnabled,
  setLocalBackupCopyFolder,
  syncLocalBackupCopies,
} from '@main/backup/backups'
import { createCopyFolder } from '@main/backup/copies/copy-folder'
import { findLostWorkspace } from '@main/backup/copies/lost-workspace'
import { IncompleteRollbackError } from '@main/backup/restore/replace-database'
import {
  getReclaimableStorage,
  locateReclaimableItem,
  trashReclaimableStorage,
} from '@main/backup/usage/reclaimable-storage'
import { getStorageUsage } from '@main/backup/usage/storage-usage'
import { getHumanReadableSqliteErrorMessage, isStorageError } from '@main/db/readable-errors'
import { isSqliteCorruptionError } from '@main/db/sqlite-errors'
import { checked } from '@main/ipc/handler-table'
import { interfaceTexts } from '@main/language-packs/interface-texts'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import { toReadableFileError } from '@main/storage/file-errors'
import { syncAnew } from '@main/sync/setup/sync-switch'
import { recordRestoreForSync } from '@main/sync/state/database-replaced'
import { findWorkspaceSyncDir } from '@main/sync/state/sync-folder'
import { syncPublisher } from '@main/sync/sync-services'
import { getAppVersion } from '@main/utils/app-version'
import { testSwitch } from '@main/utils/test-switch'
import { messageOf } from '@shared/utils/message-of'
import { z } from 'zod'

export type BackupRouteOptions = {
  readonly shell: Shell
  /** Why this launch's backup failed; null when it didn't, or none was due. */
  readonly getStartupBackupError: () => string | null
  /** This launch changed the schema without a verified backup of the old one. */
  readonly getStartupMigrationWithoutBackup: () => boolean
}

const itemPathSchema = z.string().min(1).max(4096)

export const createBackupIpcHandlers = ({
  shell,
  getStartupBackupError,
  getStartupMigrationWithoutBackup,
}: BackupRouteOptions) => ({
  getStartupBackupError,
  getStartupMigrationWithoutBackup,

  createBackup: checked([z.string()], description =>
    reported(
      'Failed to create backup:',
      createBackup(description, getAppVersion(), { kind: 'manual' }),
    ),
  ),
  listBackups: () => reported('Failed to list backups:', listBackups()),
  restoreBackup: checked([z.string()], restore),
  deleteBackup: checked([z.string()], async id => {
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
    syncAnew()
    return getLocalBackupCopySettings()
  },
  syncLocalBackupCopies: async () => {
    await syncLocalBackupCopies()
    return getLocalBackupCopySettings()
  },
  findLostWorkspace,
  showLocalBackupCopyFolder: () => showCopyFolder(shell),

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
    return await work
  } catch (error) {
    console.error(message, error)
    throw error
  }
}

type RestoreAnswer =
  | { readonly success: true }
  | {
      readonly success: false
      readonly reason: 'storage-access' | 'rollback-incomplete'
      readonly message: string
    }

/** The page explains what the disk or the system refused; it must not blame the backup. */
async function restore(id: string): Promise<RestoreAnswer> {
  try {
    await reported(
      'Failed to restore backup:',
      restoreBackup(id, getAppVersion(), recordRestoreForSync),
    )
    refreshMentions()
    catchUpReadableBackups()
    // The count of changes, which the publisher goes by, begins anew with the restored database.
    syncPublisher.publishSoon()
    return { success: true }
  } catch (error) {
    const cause = error instanceof Error && error.cause
    if (cause instanceof IncompleteRollbackError) {
      return { success: false, reason: 'rollback-incomplete', message: cause.message }
    }
    const message = refusalOf(cause)
    if (!message) throw error
    return { success: false, reason: 'storage-access', message }
  }
}

function refusalOf(cause: unknown): string | undefined {
  if (isSqliteCorruptionError(cause)) return
  if (isStorageError(cause)) return getHumanReadableSqliteErrorMessage(cause)
  const readable = toReadableFileError(cause)
  return readable === cause ? undefined : messageOf(readable)
}

async function chooseCopyFolder(shell: Shell) {
  const folder = await pickLocalBackupCopyFolder(shell)
  if (!folder) return { status: 'canceled' } as const
  const choice = await setLocalBackupCopyFolder(folder)
  if (choice.status === 'rejected') return choice
  syncAnew()
  return { status: 'saved', settings: await getLocalBackupCopySettings() } as const
}

export async function pickLocalBackupCopyFolder(shell: Shell): Promise<string | undefined> {
  const chosen = testSwitch('LARKSPINE_E2E_OPEN_DIALOG_PATH')
  if (chosen) return chosen
  const title = interfaceTexts().updates.backups.copyTitle
  const { filePaths } = await shell.dialogs.open(shell.focusedWindow, { title, selects: 'folder' })
  return filePaths[0]
}

async function showCopyFolder(shell: Shell): Promise<void> {
  const { directory } = await getLocalBackupCopySettings()
  if (!directory) throw new Error('Backup copies are not available yet')
  await createCopyFolder(directory)
  await shell.openInSystem(directory)
}
