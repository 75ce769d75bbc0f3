import { setLocalBackupCopyFolder } from '@main/backup/backups'
import { checkLocalBackupCopyFolder } from '@main/backup/copies/choose-copy-folder'
import { getChosenBackupCopyFolder } from '@main/backup/copies/copy-preferences'
import { detectFolderCloudProviders } from '@main/backup/copies/copy-settings'
import { getSqliteConnection } from '@main/db/database'
import { getProjectDirSync } from '@main/storage/setup-record'
import { syncStatusChanges } from '../common/status-changes'
import { readWorkspaceUuid } from '../format/database-facts'
import { writeWorkspacePresence } from '../presence/write-presence'
import { syncPreference } from '../state/sync-stores'
import { getSyncStatus, syncPublisher, syncPuller } from '../sync-services'

/*
 * Refusals are results, not errors: only an error's message reaches a page.
 */

export const detectFolderCloudProvider = async (folder: string) =>
  (await detectFolderCloudProviders(folder))[0] ?? null

async function findSyncSetupProblem() {
  const dataFolder = getProjectDirSync()
  // A cloud client would move the live database while the program writes to it.
  const provider = await detectFolderCloudProvider(dataFolder)
  if (provider) return { reason: 'workspace-in-cloud-folder', provider } as const
  const chosenFolder = getChosenBackupCopyFolder()
  if (!chosenFolder) return { reason: 'no-folder' } as const
  const overlap = await checkLocalBackupCopyFolder(chosenFolder, dataFolder)
  return overlap ? ({ reason: 'folder-overlaps-workspace' } as const) : null
}

export async function setSyncEnabled(isEnabled: boolean) {
  const problem = isEnabled ? await findSyncSetupProblem() : null
  if (problem) return { status: 'rejected', ...problem } as const
  syncPreference.setEnabled(readWorkspaceUuid(getSqliteConnection()), isEnabled)
  if (isEnabled) syncAnew()
  else {
    syncPuller.reset()
    writeWorkspacePresence()
  }
  syncStatusChanges.notify()
  return { status: 'saved', sync: getSyncStatus() } as const
}

/** Asks for the sync folder when none is chosen; it becomes the folder of the backup copies too. */
export async function turnOnSync(pickFolder: () => Promise<string | undefined>) {
  if ((await findSyncSetupProblem())?.reason === 'no-folder') {
    const folder = await pickFolder()
    if (!folder) return { status: 'canceled' } as const
    const choice = await setLocalBackupCopyFolder(folder)
    if (choice.status === 'rejected')
      return { status: 'folder-rejected', reason: choice.reason } as const
  }
  const result = await setSyncEnabled(true)
  if (result.status === 'saved') return result
  if (result.reason === 'workspace-in-cloud-folder') {
    return { status: result.reason, provider: result.provider }
  }
  return { status: result.reason === 'no-folder' ? 'canceled' : result.reason } as const
}

/** After sync was turned on, or its folder or the workspace's identity changed. */
export function syncAnew(): void {
  if (!syncPreference.isEnabled()) return
  writeWorkspacePresence()
  syncPublisher.publishSoon()
  syncPuller.restart()
}
