/*
 * Lets the writer pick the folder for local backup copies, stores the choice and can open that
 * folder in the system. The path runs from the dialog through toChosenFolder to the backup
 * settings. Sync is started anew only after the settings have accepted the folder; a cancelled
 * dialog or a rejected choice ends the path before that.
 */
import type { Shell } from '@desktop-shell'
import { getLocalBackupCopySettings, setLocalBackupCopyFolder } from '@main/backup/backups'
import { createCopyFolder } from '@main/backup/copies/copy-folder'
import { interfaceTexts } from '@main/language-packs/interface-texts'
import { toChosenFolder } from '@main/sync/common/folder-layout'
import { syncAnew } from '@main/sync/setup/sync-switch'
import { testSwitch } from '@main/utils/test-switch'

export async function chooseCopyFolder(shell: Shell) {
  const folder = await pickLocalBackupCopyFolder(shell)
  if (!folder) return { status: 'canceled' } as const
  const choice = await setLocalBackupCopyFolder(folder)
  if (choice.status === 'rejected') return choice
  syncAnew()
  return { status: 'saved', settings: await getLocalBackupCopySettings() } as const
}

export async function pickLocalBackupCopyFolder(shell: Shell): Promise<string | undefined> {
  // The dialog opens only when the test switch gives no value, so a test can supply the path
  // without a window.
  const picked = testSwitch('LARKSPINE_E2E_OPEN_DIALOG_PATH') ?? (await askForSyncFolder(shell))
  return picked && toChosenFolder(picked)
}

async function askForSyncFolder(shell: Shell): Promise<string | undefined> {
  const title = interfaceTexts().updates.backups.syncFolderTitle
  const { filePaths } = await shell.dialogs.open(shell.focusedWindow, { title, selects: 'folder' })
  // An empty list of paths gives undefined here, which chooseCopyFolder reports as 'canceled'.
  return filePaths[0]
}

export async function showCopyFolder(shell: Shell): Promise<void> {
  const { directory } = await getLocalBackupCopySettings()
  if (!directory) throw new Error('Backup copies are not available yet')
  await createCopyFolder(directory)
  await shell.openInSystem(directory)
}
