import type { Shell } from '@desktop-shell'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { removeUnfinishedProjects } from '@main/api/project/unfinished-projects'
import { settleInterruptedWorkspaceMove } from '@main/api/setup/transfer-workspace'
import { getDb } from '@main/db/database'
import { isSqliteStorageAccessError } from '@main/db/sqlite-errors'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import { checkSetup } from '@main/storage/setup-record'
import { syncWorkspaceFolderStore } from '@main/sync/state/sync-stores'
import { startupStep } from '@main/utils/logger'
import type { AppWindows } from '@main/windows/app-windows'
import { getStartupBackupFailure, migrateWithBackup, startDailyBackupChecks } from './daily-backups'
import { showError } from './error-reports'
import { failureReasonOf } from './failure-reason'
import { pullAtLaunch, startSync } from './sync-lifecycle'

let isStorageAccessBlocked = false

/** The system refused to let start-up read or write in the workspace folder. */
export const getStartupStorageAccessBlocked = () => isStorageAccessBlocked

/** Shows the workspace, or the set-up while there is none or none that opens. */
export async function openWorkspace(shell: Shell, windows: AppWindows): Promise<void> {
  if (!checkSetup()) return windows.openSetup()
  await settleInterruptedWorkspaceMove(syncWorkspaceFolderStore.move)
  const failure = await failureOf(startupStep('Prepare database', migrateWithBackup))
  isStorageAccessBlocked = [failure?.reason, getStartupBackupFailure()].some(
    isSqliteStorageAccessError,
  )
  if (!failure) {
    // in the queue before the pull, which would take them for books
    removeUnfinishedProjects()
    await startupStep('Pull from other computers', pullAtLaunch)
    await windows.openMain()
    startSync(windows)
    refreshMentions()
    catchUpReadableBackups()
    return startDailyBackupChecks()
  }
  if (!canRead()) {
    return windows.openRecovery('setup.recovery.startupFailed', failureReasonOf(failure.reason))
  }
  await windows.openMain()
  // a page that opens over blocked storage says so itself
  if (!isStorageAccessBlocked) {
    showError(shell, 'Your workspace could not be made ready', failureReasonOf(failure.reason))
  }
}

const failureOf = (work: Promise<void>) =>
  work.then(
    () => null,
    (reason: unknown) => ({ reason }),
  )

function canRead(): boolean {
  try {
    getDb()
    return true
  } catch {
    return false
  }
}
