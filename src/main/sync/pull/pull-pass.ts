import { basename } from 'node:path'
import { runBackupOperation } from '@main/storage/operation-queue'
import { debugLogger } from '@main/utils/logger'
import { SYNC_MEDIA_MISSING_REPORT_MS } from '../common/constants'
import { isInSyncFolder, manifestPathOf } from '../common/folder-layout'
import { warnOnFailure } from '../common/warn-on-failure'
import { findChosenVersion, foldIntoTip, tipLeftBehind } from '../format/lineage'
import { findFreshSnapshots, type SnapshotManifest, toSnapshotTip } from '../format/manifest'
import { type PreparedSnapshot, prepareSnapshot } from '../install/prepare-snapshot'
import { hasMissingListedBlob } from '../media/find-blobs'
import { readMediaBaseline, writeMediaBaseline } from '../media/media-records'
import { readDevices } from '../presence/device-list'
import { reportSeenSnapshots, writeWorkspacePresence } from '../presence/write-presence'
import { recoverInterruptedPublish } from '../publish/publish-pass'
import { openSyncFolder } from '../state/sync-folder'
import { syncStateStore } from '../state/sync-state'
import { decideForLiveWorkspace } from './decide-pull'
import { installPreparedSnapshotUnsafe } from './install-snapshot'
import { pullDiverged } from './pull-diverged'
import type { PullOutcome, PullResult } from './pull-outcome'
import { findPullSource, listWorkspacesOfOthers, type PullSource } from './pull-source'

export type PullRequest = {
  /** Asked at the last moment, once a verified snapshot is ready. */
  readonly canInstall: () => boolean
  /** What an earlier pass prepared, if the puller still holds it. */
  readonly prepared: PreparedSnapshot | null
}

/** Reads the other computers' folders and acts on what is new there. */
export const pullWorkspace = (request: PullRequest) =>
  runBackupOperation(async (): Promise<PullOutcome> => {
    const folder = await openSyncFolder('read')
    if (folder.status !== 'open') return { status: folder.status, ignored: [] }
    await recoverInterruptedPublish(folder)
    const source = await findPullSource(folder)
    if ('workspaces' in source) return { status: 'choose-workspace', ...source, ignored: [] }

    const { snapshots, ignored } = source.remote
    const devices = await readDevices(source, snapshots)
    const otherWorkspaces = devices.length === 0 ? await listWorkspacesOfOthers(source) : []
    const isTipIncomplete = await lacksTip(source)
    const found = await examineSnapshots(source, request.prepared)
    const result = found.status === 'ready' ? await installOrHold(found, source, request) : found
    // what still waits is not here yet; after an install, the next pull reports it
    if (result.status === 'none') await reportSeenSnapshots(source.workspaceUuid, snapshots)
    return { ...result, ignored, devices, otherWorkspaces, isTipIncomplete }
  })

/** Where the writer chose another version over this computer's, it gives way only once they were told. */
async function installOrHold(
  found: Extract<PullResult, { status: 'ready' }>,
  { tip, deviceDir }: PullSource,
  { canInstall }: PullRequest,
): Promise<PullResult> {
  const { prepared } = found
  const next = toSnapshotTip(prepared.manifest)
  const { chosen = tip && findChosenVersion(tip, next, basename(deviceDir)) } = found
  if (chosen || !canInstall()) return { ...found, chosen }
  return installPreparedSnapshotUnsafe(prepared)
}

async function examineSnapshots(
  source: PullSource,
  held: PreparedSnapshot | null,
): Promise<PullResult> {
  const { snapshots, arriving, ignored } = source.remote
  // The live database is hashed only when there is news.
  if (findFreshSnapshots(source.tip, snapshots).length === 0) return reportMissingMedia(source)
  const decision = await decideForLiveWorkspace(source, snapshots)
  const counts = { arriving: arriving.length, ignored: ignored.length }
  debugLogger.backup('info', `Sync pull: ${decision.action}`, counts)
  switch (decision.action) {
    case 'none':
      return { status: 'none' }
    case 'adopt-reference':
      return adoptReference(decision.snapshot, source)
    case 'needs-update':
      return { status: 'needs-update', snapshot: decision.snapshot }
    case 'diverged':
      return pullDiverged(source, decision.snapshot)
    case 'fast-forward': {
      const preparation = await prepareSnapshot(source.deviceDir, decision.snapshot, held)
      return 'prepared' in preparation ? { ...preparation, status: 'ready' } : preparation
    }
  }
}

/**
 * The other computer published exactly what this one holds, so only the tip moves. It goes on building
 * on the tip it leaves, or that would be news again, and the two would be adopted in turn for ever.
 */
async function adoptReference(
  snapshot: SnapshotManifest,
  { tip }: PullSource,
): Promise<PullResult> {
  const left = tipLeftBehind(tip, snapshot)
  syncStateStore.set(snapshot.workspace, { tip: foldIntoTip(toSnapshotTip(snapshot), left) })
  await warnOnFailure('Could not write the media baseline', () => writeMediaBaseline(snapshot))
  await writeWorkspacePresence()
  return { status: 'adopted-reference' }
}

let missingSince = new Map<string, number>()

/** A snapshot's files arrive in any order, so only a long wait is worth telling. */
function reportMissingMedia({ remote: { missingMedia } }: PullSource): PullResult {
  const now = performance.now()
  missingSince = new Map(missingMedia.map(name => [name, missingSince.get(name) ?? now]))
  const isOverdue = [...missingSince.values()].some(at => now - at >= SYNC_MEDIA_MISSING_REPORT_MS)
  if (!isOverdue) return { status: 'none' }
  debugLogger.backup('warn', 'Sync snapshots wait for missing media', missingMedia)
  return { status: 'media-missing' }
}

/** The sync folder may go back to an older state, as when the cloud service restores it. */
async function lacksTip({ workspaceUuid, deviceDir, tip }: PullSource) {
  if (!tip) return false
  const { device, id } = tip.reference
  // Another computer removes its old snapshots itself, maybe before its next one has arrived.
  const isOwn = device === basename(deviceDir)
  if (isOwn && !(await isInSyncFolder(manifestPathOf(deviceDir, id)))) return true
  const media = await readMediaBaseline(workspaceUuid, id)
  return media !== null && hasMissingListedBlob(deviceDir, { device, media })
}
