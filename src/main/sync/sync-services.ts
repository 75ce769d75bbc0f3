/*
 * Joins the publisher, the puller and the presence heartbeat into one set that starts and stops
 * together, and offers a status, a sync on demand, the removal of a computer and an orderly quit.
 * Publisher and puller call each other: a publish refreshes the puller's device list, and the
 * puller can ask for a publish. One module variable records whether the set is running; the pause
 * and the work after an install depend on it.
 */
import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { storeBackupMediaQuietly } from '@main/backup/backups'
import { findBackupCopyDeviceFolder } from '@main/backup/copies/copy-preferences'
import { readOpenDatabaseChangeCount } from '@main/db/database'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import { toFolderName } from '@main/storage/folder-name'
import type { SyncStatus } from '@shared/sync/sync-status'
import {
  SYNC_QUIT_PRESENCE_TIMEOUT_MS,
  SYNC_QUIT_PUBLISH_TIMEOUT_MS,
  SYNC_QUIT_PULL_TIMEOUT_MS,
} from './common/constants'
import { settleWithin } from './common/settle-within'
import { syncStatusChanges } from './common/status-changes'
import { watchWorkspaceMedia } from './media/watch-media'
import { listSyncConflicts } from './merge/sync-conflicts'
import { refreshSyncDevices } from './presence/device-list'
import { removeSyncDevice } from './presence/remove-device'
import { presenceHeartbeat, writeWorkspacePresence } from './presence/write-presence'
import { createSyncPublisher } from './publish/create-publisher'
import { publishWorkspaceSnapshot } from './publish/publish-pass'
import { chooseSyncVersion } from './pull/choose-version'
import { createSyncPuller } from './pull/create-puller'
import { adoptPreparedSnapshot } from './pull/install-snapshot'
import { pullWorkspace } from './pull/pull-pass'
import { watchSyncFolder } from './pull/watch-sync-folder'
import { syncStateStore } from './state/sync-state'
import { findOpenWorkspaceUuid, syncPreference, syncUnseenRestoreStore } from './state/sync-stores'
import { workspaceCopyState } from './state/workspace-copy'
import { syncThread } from './worker/sync-thread'

/**
 * Undefined when no workspace uuid is found, so the callers below read through it with optional
 * chaining.
 */
function readOpenWorkspaceState() {
  const uuid = findOpenWorkspaceUuid()
  return uuid === undefined ? undefined : syncStateStore.get(uuid)
}

const shared = {
  isEnabled: syncPreference.isEnabled,
  readChangeCount: readOpenDatabaseChangeCount,
  onStatus: syncStatusChanges.notify,
}

export const syncPublisher = createSyncPublisher({
  ...shared,
  publish: publishWorkspaceSnapshot,
  // True as long as the open workspace's state carries restoredFrom; with no state at all it is
  // false.
  hasUnpublishedRestore: () => readOpenWorkspaceState()?.restoredFrom !== undefined,
  watchMedia: watchWorkspaceMedia,
  // The arrow puts off reading syncPuller, which is declared further down; naming its method
  // directly would throw while this module loads. The written return type keeps the inferred types
  // of the two constants from depending on each other.
  onPublished: (): Promise<void> => syncPuller.refreshDevices(),
})

export const syncPuller = createSyncPuller({
  ...shared,
  pull: pullWorkspace,
  adopt: adoptPreparedSnapshot,
  chooseVersion: chooseSyncVersion,
  refreshDevices: refreshSyncDevices,
  readConflicts: listSyncConflicts,
  unseenRestore: syncUnseenRestoreStore,
  watch: watchSyncFolder,
  onInstalled: (): void => {
    refreshMentions()
    catchUpReadableBackups()
    // for the backup of the version before; at a launch, they wait until the window is open
    if (areRunning) void storeBackupMediaQuietly()
  },
  publishSoon: (): void => syncPublisher.publishSoon(),
})

let areRunning = false

export function startSyncServices(): void {
  // Set before the services start, so an install reported during the start already counts as
  // running.
  areRunning = true
  for (const service of [syncPublisher, syncPuller, presenceHeartbeat]) service.start()
}

export function stopSyncServices(): void {
  areRunning = false
  for (const service of [syncPublisher, syncPuller, presenceHeartbeat]) service.stop()
}

/** For moving the workspace: on Windows, a watched folder can't be renamed. */
export async function withSyncPaused<Result>(work: () => Promise<Result>): Promise<Result> {
  // Services that were off stay off: without this test, the restart below would turn them on. A
  // pause inside another pause also ends up here and leaves the restart to the outer one.
  if (!areRunning) return work()
  stopSyncServices()
  // Restarts after a rejected promise too, and the caller still receives the rejection.
  return work().finally(startSyncServices)
}

export function getSyncStatus(): SyncStatus {
  const device = findBackupCopyDeviceFolder()
  return {
    enabled: syncPreference.isEnabled(),
    device: device ? toFolderName(device) : null,
    hasSynced: !!readOpenWorkspaceState()?.tip,
    publish: syncPublisher.getStatus(),
    pull: syncPuller.getStatus(),
    workspaceCopy: workspaceCopyState.get(),
  }
}

export async function runSyncNow(): Promise<SyncStatus> {
  // Publishing goes first, then the pull, and the status is read after both so that it shows their
  // outcome. A rejected publish skips the pull.
  await syncPublisher.publishPending()
  await syncPuller.pullSoon()
  return getSyncStatus()
}

/** No other computer can load the newest version without its pictures, and some may have been in the removed folder alone. */
export async function removeComputer(name: string) {
  const result = await removeSyncDevice(name)
  if (result.status === 'removed') {
    // The publish is only requested, while the device list is awaited, so it has been refreshed
    // when the caller gets the result. Any other status changes nothing here.
    syncPublisher.publishSoon()
    await syncPuller.refreshDevices()
  }
  return result
}

/** Every step but an install that has begun is bounded, so an unreachable folder can't hold the quit. */
export async function settleSyncBeforeQuit(): Promise<void> {
  await syncPuller.settleBeforeQuit(SYNC_QUIT_PULL_TIMEOUT_MS)
  await syncPublisher.publishBeforeQuit(SYNC_QUIT_PUBLISH_TIMEOUT_MS)
  // Comes after pull and publish have settled, and is skipped while sync is off.
  if (syncPreference.isEnabled()) {
    await settleWithin(
      writeWorkspacePresence({ closing: true }),
      SYNC_QUIT_PRESENCE_TIMEOUT_MS,
      null,
    )
  }
  // A publish that ran out of time may still be reading the database there.
  await syncThread.terminate()
}
