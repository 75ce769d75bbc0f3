import { basename, join } from 'node:path'
import { getDatabasePath } from '@main/db/database-path'
import { removePath } from '@main/storage/paths'
import { getAppVersion } from '@main/utils/app-version'
import type { SnapshotTip, SyncWorkspaceState } from '@shared/sync/snapshot-records'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { MAX_MANIFEST_BYTES, NEWEST_FORMAT_VERSION, SNAPSHOT_FORMAT } from '../common/constants'
import {
  isInSyncFolder,
  manifestPathOf,
  siblingDeviceDir,
  snapshotsDirOf,
} from '../common/folder-layout'
import { publishFile } from '../common/publish-file'
import { toReadableJson } from '../common/record-files'
import { warnOnFailure } from '../common/warn-on-failure'
import {
  extendLineage,
  foldIntoTip,
  isLatestOnLine,
  joinRestores,
  joinSetAside,
  type SnapshotOrigin,
  tipLineage,
} from '../format/lineage'
import {
  databaseFilesOf,
  lastPublished,
  type SnapshotManifest,
  type SnapshotMediaFile,
  toManifestFile,
  toSnapshotTip,
} from '../format/manifest'
import { readDeviceManifests, readSnapshotManifest } from '../format/read-manifests'
import { hasMissingListedBlob } from '../media/find-blobs'
import { listWorkspaceMedia, mediaListsEqual } from '../media/list-media'
import { readMediaBaseline } from '../media/media-records'
import { publishMedia } from '../media/publish-media'
import { getSyncStagingDir } from '../state/staging'
import type { SyncPlace } from '../state/sync-folder'
import { syncPendingPublishStore } from '../state/sync-stores'
import type { PublishChain } from '../worker/publish-chain'
import { syncThread } from '../worker/sync-thread'
import { readPublishCache, writePublishCache } from './publish-cache'

export type SnapshotResult =
  | { readonly status: 'unchanged'; readonly databaseSha256: string }
  | { readonly status: 'published'; readonly manifest: SnapshotManifest }

/**
 * Puts the workspace into the sync folder: blobs, at most one database file, and last the manifest that
 * names them. What equals the tip is not published, so a computer that only read never looks diverged.
 */
export async function publishSnapshot(
  place: SyncPlace,
  state: SyncWorkspaceState,
  isOnlyMerged = () => false,
): Promise<SnapshotResult> {
  const { tip, merged, localSha256 } = state
  const media = await listWorkspaceMedia(place.workspaceUuid)
  const reusable = await findReusableChain(place, tip)
  const mustPublish = merged !== undefined || (tip && (await isOutdated(place, tip, media)))
  const change = await syncThread.run('capture', {
    databasePath: getDatabasePath(),
    stagingDir: getSyncStagingDir(),
    snapshotId: uuidV7(),
    unchangedSha256: mustPublish ? undefined : (localSha256 ?? tip?.reference.databaseSha256),
    chain: reusable,
  })
  if (change.status === 'unchanged') return change

  const { chain, added } = change
  const addsWork = !isOnlyMerged() && !(await isTipAgain(place, state, chain, media))
  try {
    const previous = await findPreviousSnapshot(place, state)
    const listed = await publishMedia(place, media)
    const manifest = describeSnapshot(place, { ...state, previous, addsWork }, chain, listed)
    const { deviceDir } = place
    if (added)
      await publishFile(deviceDir, join(snapshotsDirOf(deviceDir), added.name), added.source)
    await publishManifest(place, manifest)
    await warnOnFailure('Could not write the publish cache', () =>
      writePublishCache(place.workspaceUuid, chain),
    )
    return { status: 'published', manifest }
  } finally {
    const staged = added && 'copyFrom' in added.source ? added.source.copyFrom : null
    if (staged) await warnOnFailure('Could not remove a staged base', () => removePath(staged))
  }
}

/** Whether the tip no longer serves the other computers, even if the database is as it was. */
async function isOutdated(
  { deviceDir, workspaceUuid }: SyncPlace,
  { reference: { device, id } }: SnapshotTip,
  media: readonly SnapshotMediaFile[],
): Promise<boolean> {
  const manifestPath = manifestPathOf(siblingDeviceDir(deviceDir, device), id)
  if (!(await isInSyncFolder(manifestPath))) return true
  const listed = (await readMediaBaseline(workspaceUuid, id)) ?? (await readMediaOf(manifestPath))
  if (!listed) return false
  if (!mediaListsEqual(media, listed)) return true
  return hasMissingListedBlob(deviceDir, { device, media: listed })
}

/** Whether it only puts back what the folder lost, or never had: nothing was written here since the tip. */
async function isTipAgain(
  { workspaceUuid }: SyncPlace,
  { tip, merged, localSha256 }: SyncWorkspaceState,
  { database }: PublishChain,
  media: readonly SnapshotMediaFile[],
): Promise<boolean> {
  if (!tip || merged) return false
  const { id, databaseSha256 } = tip.reference
  if (database.sha256 !== (localSha256 ?? databaseSha256)) return false
  const listed = await readMediaBaseline(workspaceUuid, id)
  return listed !== null && mediaListsEqual(media, listed)
}

async function readMediaOf(manifestPath: string) {
  const reading = await readSnapshotManifest(manifestPath)
  return reading.status === 'ok' ? reading.manifest.media : null
}

/** The last publish's chain, as long as it is the tip and all its files are still in the folder. */
async function findReusableChain({ deviceDir, workspaceUuid }: SyncPlace, tip: SnapshotTip | null) {
  if (tip?.reference.device !== basename(deviceDir)) return null
  const chain = await readPublishCache(workspaceUuid)
  if (chain?.snapshotId !== tip.reference.id) return null
  const files = databaseFilesOf(chain).map(({ file }) => join(snapshotsDirOf(deviceDir), file))
  const paths = [manifestPathOf(deviceDir, chain.snapshotId), ...files]
  return (await Promise.all(paths.map(isInSyncFolder))).every(Boolean) ? chain : null
}

/** The last one of this computer. Null when its folder has lost it, as no position may be used twice. */
async function findPreviousSnapshot(
  { deviceDir, workspaceUuid }: SyncPlace,
  { tip, merged }: SyncWorkspaceState,
) {
  if (!tip || tip.reference.device === basename(deviceDir)) return tip?.reference ?? null
  const last = lastPublished(await readDeviceManifests(deviceDir, workspaceUuid))
  const lineage = tipLineage(foldIntoTip(tip, merged))
  return last && isLatestOnLine(lineage, last) ? toSnapshotTip(last).reference : null
}

function describeSnapshot(
  { deviceDir, workspaceUuid }: SyncPlace,
  origin: SyncWorkspaceState & SnapshotOrigin,
  { snapshotId, schemaVersion, database, base, deltas, projects }: PublishChain,
  media: SnapshotMediaFile[],
): SnapshotManifest {
  const { tip, merged, previous, restoredFrom } = origin
  const device = basename(deviceDir)
  const { line, ancestry } = extendLineage(snapshotId, device, origin)
  return {
    format: SNAPSHOT_FORMAT,
    formatVersion: media.some(file => file.device) ? 3 : 2,
    id: snapshotId,
    createdAt: Date.now(),
    workspace: workspaceUuid,
    device,
    appVersion: getAppVersion(),
    schemaVersion,
    parent: previous ?? tip?.reference ?? null,
    line,
    ancestry,
    database: { sha256: database.sha256, size: database.size, base, deltas },
    media,
    restoredFrom,
    lastRestore: joinRestores(tip, merged),
    merged: merged?.reference,
    setAside: joinSetAside(tip, merged),
    projects,
    reads: NEWEST_FORMAT_VERSION,
  }
}

async function publishManifest({ deviceDir }: SyncPlace, manifest: SnapshotManifest) {
  const contents = toReadableJson(toManifestFile(manifest))
  if (Buffer.byteLength(contents) > MAX_MANIFEST_BYTES) {
    throw new Error('The workspace has more media files than a sync snapshot can list')
  }
  syncPendingPublishStore.set(manifest.workspace, manifest.id)
  await publishFile(deviceDir, manifestPathOf(deviceDir, manifest.id), { contents })
}
