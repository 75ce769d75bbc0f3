import type { Shell } from '@desktop-shell'
import { UPDATE_BACKUP_DESCRIPTION_PREFIX } from '@main/backup/backup-record'
import { createBackup, pruneAutomaticUpdateBackups } from '@main/backup/backups'
import { reportUpdateCount } from '@main/services/request-online'
import { getAppVersion } from '@main/utils/app-version'
import { debugLogger } from '@main/utils/logger'
import { findProgramFolder } from '@main/utils/program-folder'
import { testSwitch } from '@main/utils/test-switch'
import type { AppWindows } from '@main/windows/app-windows'
import { flushEditorSavesBeforeQuit } from '@main/windows/close-hold'
import { updaterChannel } from '@shared/updates/update-status'
import { createFeedClient } from './feed-client'
import { type Installation, isWritable, readFailedVersion } from './installation'
import { findScriptedClient } from './scripted-client'
import { UpdateManager } from './update-manager'

const FIRST_CHECK_DELAY_MS = 2000
const HOUR_MS = 60 * 60 * 1000
const DAY_MS = 24 * HOUR_MS
const KEPT_UPDATE_BACKUPS = 2

export function createUpdateManager(
  shell: Shell,
  windows: AppWindows,
  installation: Installation | null,
): UpdateManager {
  const currentVersion = getAppVersion()
  const mayUpdate = installation && isWritable(installation) && !process.env.DISABLE_AUTO_UPDATER
  const feed = mayUpdate ? createFeedClient(installation, shell) : null
  return new UpdateManager({
    client: findScriptedClient() ?? feed,
    currentVersion,
    failedVersion: installation && readFailedVersion(installation),
    isStoreManaged: isWindowsStoreDistribution(),
    // without a workspace that opens, an update may be what it needs
    notifyRenderer: (kind, payload) =>
      (windows.main ?? windows.setup)?.page.send(updaterChannel(kind), payload),
    backUpBefore: async name => {
      const description = UPDATE_BACKUP_DESCRIPTION_PREFIX + name
      const backup = createBackup(description, currentVersion, { kind: 'update', name })
      // a damaged workspace cannot be copied; the new version tries again before it changes one
      await (windows.main ? backup : backup.catch(logMissingBackup))
    },
    pruneBackups: () =>
      pruneAutomaticUpdateBackups(KEPT_UPDATE_BACKUPS).catch(error =>
        debugLogger.update('warn', 'Failed to prune automatic update backups', error),
      ),
    countUpdate,
    flushEditorSaves: async () => {
      if (windows.main) await flushEditorSavesBeforeQuit(windows.main)
    },
  })
}

const logMissingBackup = (error: unknown) =>
  debugLogger.update('warn', 'Updating without a backup of a workspace that did not open', error)

function countUpdate(toVersion: string): void {
  const { platform, arch } = process
  reportUpdateCount({ fromVersion: getAppVersion(), toVersion, platform, arch }).catch(error =>
    debugLogger.update('warn', 'Could not count the completed update', error),
  )
}

/** The store installs its packages below this folder, where nothing else may write. */
const isWindowsStoreDistribution = () =>
  process.platform === 'win32' && /\\WindowsApps\\/i.test(findProgramFolder())

/**
 * Soon after the start and then once a day, since a writer may leave the program open for weeks. A computer
 * that is offline hears nothing of it.
 */
export function checkForUpdatesDaily(
  updates: Pick<UpdateManager, 'getUpdateStatus' | 'checkForUpdates'>,
): void {
  const { hasFeed, isStoreManaged } = updates.getUpdateStatus()
  if (!hasFeed || isStoreManaged || testSwitch('LARKSPINE_E2E_DISABLE_AUTO_UPDATE_CHECK')) return
  let checkedAt = Date.now()
  const check = () => {
    checkedAt = Date.now()
    // the manager has logged the failure
    updates.checkForUpdates({ suppressErrorNotification: true }).catch(() => {})
  }
  setTimeout(check, FIRST_CHECK_DELAY_MS).unref()
  // timers stand still while the computer sleeps: one of a day could take a week
  setInterval(() => Date.now() - checkedAt >= DAY_MS && check(), HOUR_MS).unref()
}
