import { basename } from 'node:path'
import { rotateBackupCopyDeviceFolder } from '@main/backup/copies/copy-preferences'
import { debugLogger } from '@main/utils/logger'
import { siblingDeviceDir } from '../common/folder-layout'
import { syncStatusChanges } from '../common/status-changes'
import type { SnapshotManifest } from '../format/manifest'
import { readDeviceManifests } from '../format/read-manifests'
import { getOwnDevice, type SyncPlace } from '../state/sync-folder'
import {
  syncPendingPublishStore,
  syncPresenceTokensStore,
  syncReplacedDevicesStore,
} from '../state/sync-stores'
import { readPresence } from './presence-file'

/**
 * The folder to write to. An installation copied to another computer keeps its device name; whichever
 * of the two notices moves to a new folder and leaves the old one untouched.
 */
export async function resolveOwnSyncDeviceDir(place: SyncPlace): Promise<string> {
  const previous = basename(place.deviceDir)
  // A presence write beside the queue may have moved on already.
  if ((await isSharedDeviceFolder(place)) && getOwnDevice() === previous) {
    const next = rotateBackupCopyDeviceFolder()
    syncPendingPublishStore.clear(place.workspaceUuid)
    // It may be this computer's own, from before its disk was restored. Activity there lists it again.
    syncReplacedDevicesStore.record(place.workspaceUuid, { device: previous, at: Date.now() })
    debugLogger.backup(
      'warn',
      'Detected another install sharing this sync device folder; switching to a new device folder',
      { previous, next },
    )
    syncStatusChanges.notify()
  }
  return siblingDeviceDir(place.deviceDir, getOwnDevice())
}

async function isSharedDeviceFolder({ deviceDir, workspaceUuid }: SyncPlace): Promise<boolean> {
  const presence = await readPresence(deviceDir)
  const ownTokens = syncPresenceTokensStore.get(workspaceUuid, basename(deviceDir))
  if (presence && !ownTokens.includes(presence.writer)) return true
  return hasDuplicateLinePosition(await readDeviceManifests(deviceDir, workspaceUuid))
}

function hasDuplicateLinePosition(manifests: readonly SnapshotManifest[]): boolean {
  const positions = new Set(manifests.map(({ line }) => `${line.start}:${line.position}`))
  return positions.size < new Set(manifests.map(({ id }) => id)).size
}
