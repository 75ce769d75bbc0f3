import { getSqliteConnection } from '@main/db/database'
import { assignMissingSyncIdentities } from '@main/db/sync-identities'
import { runBackupOperation } from '@main/storage/operation-queue'
import { debugLogger } from '@main/utils/logger'
import { manifestPathOf } from '../common/folder-layout'
import { warnOnFailure } from '../common/warn-on-failure'
import { descendsFrom } from '../format/lineage'
import { type SnapshotManifest, toSnapshotTip } from '../format/manifest'
import { belongsTo, readSnapshotManifest } from '../format/read-manifests'
import { writeMediaBaseline } from '../media/media-records'
import { resolveOwnSyncDeviceDir } from '../presence/own-device'
import { writeWorkspacePresence } from '../presence/write-presence'
import { rememberingLiveHash } from '../state/live-hash'
import { removeLeftoverCapturesUnsafe } from '../state/staging'
import { type ClosedSyncFolder, openSyncFolder, type SyncPlace } from '../state/sync-folder'
import { syncStateStore } from '../state/sync-state'
import { syncPendingPublishStore } from '../state/sync-stores'
import { isWorkspaceUntouched } from '../state/untouched-workspace'
import { pruneSnapshots } from './prune-snapshots'
import { publishSnapshot, type SnapshotResult } from './publish-snapshot'

export type PublishResult = ClosedSyncFolder | { readonly status: 'untouched' } | SnapshotResult

export const publishWorkspaceSnapshot = () =>
  runBackupOperation(() => publishWorkspaceSnapshotUnsafe())

async function publishWorkspaceSnapshotUnsafe(
  isOnlyMerged?: () => boolean,
): Promise<PublishResult> {
  const folder = await openSyncFolder('write')
  if (folder.status !== 'open') return folder
  const { workspaceUuid } = folder
  const connection = getSqliteConnection()
  assignMissingSyncIdentities(connection)
  if (!syncStateStore.get(workspaceUuid)?.tip && isWorkspaceUntouched(connection)) {
    return { status: 'untouched' }
  }
  const place = { workspaceUuid, deviceDir: await resolveOwnSyncDeviceDir(folder) }
  await recoverInterruptedPublish(place)
  await removeLeftoverCapturesUnsafe()

  const state = syncStateStore.get(workspaceUuid) ?? { tip: null }
  const result = await rememberingLiveHash(
    () => publishSnapshot(place, state, isOnlyMerged),
    done => (done.status === 'published' ? done.manifest.database.sha256 : done.databaseSha256),
  )
  debugLogger.backup('info', `Sync publish: ${result.status}`)
  if (result.status === 'published') {
    await warnOnFailure('Could not record the published snapshot', () =>
      recordPublished(place, result.manifest),
    )
  } else if (state.restoredFrom !== undefined) {
    // A restore that left the database equal to the tip is no news.
    syncStateStore.set(workspaceUuid, { tip: state.tip, localSha256: state.localSha256 })
  }
  return result
}

async function recordPublished(
  { workspaceUuid, deviceDir }: SyncPlace,
  manifest: SnapshotManifest,
) {
  syncStateStore.set(workspaceUuid, { tip: toSnapshotTip(manifest) })
  syncPendingPublishStore.clear(workspaceUuid)
  await warnOnFailure('Could not write the media baseline', () => writeMediaBaseline(manifest))
  await warnOnFailure('Could not prune published snapshots', () =>
    pruneSnapshots(deviceDir, manifest, Date.now()),
  )
  await writeWorkspacePresence()
}

/**
 * Moves the tip onto a snapshot whose manifest was written just before the program ended. A second
 * snapshot at the same position of the line would hide the newer work from every other computer.
 */
export async function recoverInterruptedPublish({ workspaceUuid, deviceDir }: SyncPlace) {
  const pendingId = syncPendingPublishStore.get(workspaceUuid)
  if (!pendingId) return
  const reading = await readSnapshotManifest(manifestPathOf(deviceDir, pendingId))
  if ('error' in reading) throw reading.error
  if (reading.status === 'ok' && belongsTo(reading.manifest, deviceDir, workspaceUuid)) {
    const { manifest } = reading
    const tip = syncStateStore.get(workspaceUuid)?.tip
    if (!tip || descendsFrom(manifest, tip.reference)) {
      syncStateStore.set(workspaceUuid, { tip: toSnapshotTip(manifest) })
      await warnOnFailure('Could not write the media baseline', () => writeMediaBaseline(manifest))
    }
  }
  syncPendingPublishStore.clear(workspaceUuid)
}

/**
 * After a merge or a choice, which stands whether or not this succeeds. `isOnlyMerged` tells whether the
 * workspace still holds nothing but the merge of two published versions.
 */
export const publishSettlementUnsafe = (failureMessage: string, isOnlyMerged?: () => boolean) =>
  warnOnFailure(failureMessage, () => publishWorkspaceSnapshotUnsafe(isOnlyMerged))
