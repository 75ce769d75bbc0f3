/*
 * Puts this computer's missing media into its sync folder and builds the media list for a
 * manifest. Contents absent from the own folder are first looked up among the other computers'
 * blobs; what none of them holds is copied from the workspace by parallel workers. The list is
 * returned only after all copies succeeded, so a failed copy rejects the call.
 */
import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { getProjectDirSync } from '@main/storage/setup-record'
import { NEWEST_FORMAT_VERSION } from '../common/constants'
import { blobPathOf, listOtherDevices, siblingDeviceDir } from '../common/folder-layout'
import { publishFile } from '../common/publish-file'
import { newestFirst, type SnapshotMediaFile } from '../format/manifest'
import { readDeviceManifests } from '../format/read-manifests'
import { findReplacedFolders, readOtherDevicesPresence } from '../presence/presence-file'
import type { SyncPlace } from '../state/sync-folder'
import { syncReplacedDevicesStore } from '../state/sync-stores'
import { listPresentBlobs } from './find-blobs'

/** A first publish mostly waits for one flush a file. */
const PARALLEL_COPIES = 8

/**
 * Stores each content that the sync folder lacks. Returns the list for the manifest, which points at
 * another computer's blob wherever one exists.
 */
export async function publishMedia(
  place: SyncPlace,
  media: readonly SnapshotMediaFile[],
): Promise<SnapshotMediaFile[]> {
  const ownBlobs = await listPresentBlobs(place.deviceDir)
  const lacking = media.filter(({ sha256 }) => !ownBlobs.has(sha256))
  // Keyed by hash, so two paths with the same content cause one copy.
  const wanted = new Map(lacking.map(file => [file.sha256, file]))
  const holders = wanted.size > 0 ? await findSharedMediaBlobs(place, wanted) : null
  const copies = [...wanted.values()].filter(({ sha256 }) => !holders?.has(sha256))
  await copyBlobs(place.deviceDir, copies)
  return media.map(file => {
    // A content already in the own folder was never wanted, so its entry gets no device here.
    const device = holders?.get(file.sha256)
    return device ? { ...file, device } : file
  })
}

/** The computer that holds each wanted blob. Null while one takes part that can't follow a reference. */
async function findSharedMediaBlobs(
  { deviceDir, workspaceUuid }: SyncPlace,
  wanted: ReadonlyMap<string, SnapshotMediaFile>,
): Promise<Map<string, string> | null> {
  const presences = await readOtherDevicesPresence(deviceDir)
  const ownClaims = syncReplacedDevicesStore.get(workspaceUuid)
  const isReplaced = findReplacedFolders(presences.values(), ownClaims)
  const holders = new Map<string, string>()
  for (const device of await listOtherDevices(deviceDir)) {
    const folder = siblingDeviceDir(deviceDir, device)
    const manifests = newestFirst(await readDeviceManifests(folder, workspaceUuid))
    const presence = presences.get(device)
    const activity = Math.max(presence?.lastSeen ?? -1, manifests[0]?.createdAt ?? -1)
    const latest = presence ?? manifests[0]
    if (!latest || isReplaced(device, activity)) continue
    // An absent `reads` counts as 2. Returning null drops the holders found so far, so each
    // lacking content is copied into the own folder.
    if ((latest.reads ?? 2) < NEWEST_FORMAT_VERSION) return null
    // References never chain through a third folder.
    for (const { sha256 } of manifests.flatMap(({ media }) => media).filter(file => !file.device)) {
      const file = wanted.get(sha256)
      if (!file || holders.has(sha256)) continue
      // A listed blob that is gone or has another size is not pointed at; a later folder may still
      // supply it.
      const blob = await stat(blobPathOf(folder, sha256)).catch(() => null)
      if (blob?.isFile() && blob.size === file.size) holders.set(sha256, device)
    }
  }
  return holders
}

async function copyBlobs(deviceDir: string, queue: SnapshotMediaFile[]): Promise<void> {
  const dataFolder = getProjectDirSync()
  const failures: unknown[] = []
  const copyRest = async () => {
    // The workers share one queue, and `pop` runs without a pause, so no entry is taken twice.
    // After a failure they finish the copy in hand and start no other.
    for (let file = queue.pop(); file && failures.length === 0; file = queue.pop()) {
      const source = { copyFrom: join(dataFolder, file.path), sha256: file.sha256 }
      await publishFile(deviceDir, blobPathOf(deviceDir, file.sha256), source).catch(error =>
        failures.push(error),
      )
    }
  }
  await Promise.all(Array.from({ length: PARALLEL_COPIES }, copyRest))
  // Failures were collected rather than thrown, so no copy is still running here.
  if (failures.length > 0) throw failures[0]
}
