import { SYNC_LAUNCH_PULL_MS } from '@main/sync/common/constants'
import { syncStatusChanges } from '@main/sync/common/status-changes'
import {
  getSyncStatus,
  startSyncServices,
  stopSyncServices,
  syncPuller,
} from '@main/sync/sync-services'
import type { AppWindows } from '@main/windows/app-windows'
import { onWakeFromSleep } from './wake-from-sleep'

let hasStarted = false
let isPaused = false

/** Before the main window: what the other computers wrote is there when the workspace shows. */
export const pullAtLaunch = () => syncPuller.pullOnLaunch(SYNC_LAUNCH_PULL_MS)

/** Once the workspace is migrated and its window open. */
export function startSync(windows: AppWindows): void {
  if (hasStarted) return
  hasStarted = true
  const sendStatus = () => windows.main?.page.send('sync:status', getSyncStatus())
  syncStatusChanges.subscribe(sendStatus)
  // The launch pull may have ended while the page was loading.
  sendStatus()
  onWakeFromSleep(syncPuller.restart)
  if (!isPaused) startSyncServices()
}

/** Another computer may have published while the writer was away. */
export function pullOnFocus(): void {
  if (hasStarted) syncPuller.pullSoon()
}

export function pauseSync(): void {
  isPaused = true
  stopSyncServices()
}

export function resumeSync(): void {
  isPaused = false
  if (hasStarted) startSyncServices()
}
