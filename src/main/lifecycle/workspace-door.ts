/*
 * Supplies the steps by which a workspace is inspected, left, restored, prepared and entered while
 * the program runs. The caller decides their order. One flag links two of them: leave notes
 * whether it closed a main window, and comeBack uses that to decide whether to open it again after
 * a failure.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Shell } from '@desktop-shell'
import { explainFailedRestore } from '@main/api/backup/restore-backup'
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import type { WorkspaceDoor } from '@main/api/setup/enter-workspace'
import type { BackupRecord } from '@main/backup/backup-record'
import { restoreFoundBackup } from '@main/backup/backups'
import { getMigrationsFolder } from '@main/db/database-runtime'
import { assertKnownSchema } from '@main/db/known-schema'
import { withReadableStorageErrors } from '@main/db/readable-errors'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { recordRecoveryForSync } from '@main/sync/state/database-replaced'
import { getAppVersion } from '@main/utils/app-version'
import type { AppWindows } from '@main/windows/app-windows'
import { flushEditorSavesBeforeQuit } from '@main/windows/close-hold'
import { migrateWithBackup, startDailyBackupChecks } from './daily-backups'
import { showError } from './error-reports'
import { failureReasonOf } from './failure-reason'
import { restartApp } from './restart'
import { startSync } from './sync-lifecycle'

export function createWorkspaceDoor(shell: Shell, windows: AppWindows): WorkspaceDoor {
  let hasClosedMain = false
  return {
    inspect: inspectWorkspace,
    explain: failureReasonOf,
    flush: async () => {
      if (windows.main) await flushEditorSavesBeforeQuit(windows.main)
    },
    leave: () => {
      // Noted before the window is destroyed, because comeBack can't find it out afterwards.
      hasClosedMain = windows.main !== null
      windows.main?.destroy()
    },
    comeBack: async reason => {
      // Without a closed main window there is nothing to return to. An open set-up window stays as
      // it is, and if that is gone too, the program quits.
      if (!hasClosedMain) {
        if (!windows.setup) shell.quit()
        return
      }
      await windows.openMain()
      showError(shell, 'Your workspace could not be made ready', failureReasonOf(reason))
    },
    restore: restoreIntoWorkspace,
    prepare: () => migrateWithBackup({ createWhenMissing: true }),
    enter: async () => {
      await windows.openMain()
      refreshMentions()
      catchUpReadableBackups()
      startDailyBackupChecks()
      startSync(windows)
      // Closed last, when the main window is already open, so there is no moment without a window.
      windows.setup?.close()
    },
    startAgain: () => restartApp(shell),
  }
}

async function restoreIntoWorkspace(backup: BackupRecord): Promise<void> {
  try {
    await restoreFoundBackup(backup, getAppVersion(), recordRecoveryForSync)
  } catch (error) {
    const failure = explainFailedRestore(error)
    // A failure that can be explained gets its readable message and keeps the original as cause;
    // others are thrown on unchanged.
    throw failure ? new Error(failure.message, { cause: error }) : error
  }
}

function inspectWorkspace(projectPath: string): void {
  const database = join(projectPath, appDirectoryName, WORKSPACE_DB_FILE)
  // A folder without a database passes, since prepare asks the migration to create a missing one.
  if (!existsSync(database)) return
  withReadableStorageErrors(() => assertKnownSchema(database, getMigrationsFolder()))
}
