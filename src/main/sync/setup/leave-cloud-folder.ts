/*
 * Moves the open workspace out of a cloud client's folder and makes the folder around its old
 * place the one for backup copies, through which sync then runs. The refusals come before the
 * move, while nothing has changed. Once the move is done it stands: trouble with the copy folder
 * is reported beside the new path, and sync isn't turned on.
 */
import { dirname, isAbsolute, resolve } from 'node:path'
import { relocateWorkspace } from '@main/api/setup/move-workspace'
import { setLocalBackupCopyFolder } from '@main/backup/backups'
import { getSqliteConnection } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { messageOf } from '@shared/utils/message-of'
import { readWorkspaceUuid } from '../format/database-facts'
import { syncPreference, syncWorkspaceFolderStore } from '../state/sync-stores'
import { readWorkspaceFolder } from '../state/workspace-copy'
import { withSyncPaused } from '../sync-services'
import { detectFolderCloudProvider } from './sync-switch'

export async function getSyncSetupCheck() {
  const folder = readWorkspaceFolder()
  const workspaceCloudProvider = await detectFolderCloudProvider(folder)
  // For a workspace in /home/Dropbox/Books this gives /home/Dropbox. Without a provider it is
  // null, which the move below refuses.
  return { workspaceCloudProvider, syncFolderAfterMove: workspaceCloudProvider && dirname(folder) }
}

/** Moves the workspace out of a cloud folder, which becomes its sync folder. The page restarts afterwards. */
export async function moveWorkspaceAndTurnOnSync(destination: string, flush: () => Promise<void>) {
  if (!isAbsolute(destination)) return { status: 'destination-not-absolute' } as const
  const { syncFolderAfterMove: syncFolder } = await getSyncSetupCheck()
  if (!syncFolder) return { status: 'not-in-cloud-folder' } as const
  const provider = await detectFolderCloudProvider(resolve(destination))
  if (provider) return { status: 'destination-in-cloud-folder', provider } as const

  const uuid = readWorkspaceUuid(getSqliteConnection())
  const { newPath } = await withSyncPaused(() =>
    relocateWorkspace(destination, { flush, onMoved: syncWorkspaceFolderStore.move }),
  )
  // A failed move has thrown by now and reaches the caller; an error from here on must not hide
  // that the workspace already lies at newPath.
  try {
    const choice = await setLocalBackupCopyFolder(syncFolder)
    if (choice.status === 'rejected') {
      return { status: 'moved-without-sync', newPath, reason: choice.reason } as const
    }
    syncPreference.setEnabled(uuid, true)
    return { status: 'moved', newPath, syncFolder } as const
  } catch (error) {
    debugLogger.system('warn', 'Moved workspace but could not set up sync', messageOf(error))
    return { status: 'moved-without-sync', newPath, reason: 'copy-failed' } as const
  }
}
