import type { Shell } from '@desktop-shell'
import type { WorkspaceDoor } from '@main/api/setup/enter-workspace'
import { getDb } from '@main/db/database'
import { type MigrationOptions, runMigrate } from '@main/db/migrate'
import { isSqliteStorageAccessError } from '@main/db/sqlite-errors'
import { checkSetup } from '@main/storage/setup-record'
import type { AppWindows } from '@main/windows/app-windows'
import { flushEditorSavesBeforeQuit } from '@main/windows/close-hold'
import { messageOf, showError } from './error-reports'
import { restartApp } from './restart'

let isStorageAccessBlocked = false

/** The system refused to let start-up read or write in the workspace folder. */
export const getStartupStorageAccessBlocked = () => isStorageAccessBlocked

/** Shows the workspace, or the set-up while there is none or none that opens. */
export async function openWorkspace(shell: Shell, windows: AppWindows): Promise<void> {
  if (!checkSetup()) return windows.openSetup()
  const failure = await failureOf(prepareWorkspace())
  if (!failure) return windows.openMain()

  isStorageAccessBlocked = isSqliteStorageAccessError(failure.reason)
  if (isStorageAccessBlocked || canRead()) await windows.openMain()
  else await windows.openRecovery('setup.recovery.startupFailed')
  // a page that opens over blocked storage says so itself
  if (!isStorageAccessBlocked) {
    showError(shell, 'Your workspace could not be made ready', messageOf(failure.reason))
  }
}

/** For a launch and for a workspace that set-up takes over: both may be older than the program. */
async function prepareWorkspace(options?: MigrationOptions): Promise<void> {
  await runMigrate(options)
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

export const createWorkspaceDoor = (shell: Shell, windows: AppWindows): WorkspaceDoor => ({
  leave: async () => {
    const window = windows.main
    if (!window) return
    await flushEditorSavesBeforeQuit(window)
    window.destroy()
  },
  prepare: () => prepareWorkspace({ createWhenMissing: true }),
  enter: async () => {
    await windows.openMain()
    windows.setup?.close()
  },
  startAgain: () => restartApp(shell),
})
