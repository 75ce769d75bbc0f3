import { basename, join } from 'node:path'
import { readDirNames } from '@main/storage/folder-access'
import { type SnapshotTip, UUID_PATTERN } from '@shared/sync/snapshot-records'
import { SNAPSHOT_MANIFEST_EXTENSION } from '../common/constants'
import { listOtherDevices, siblingDeviceDir, snapshotsDirOf } from '../common/folder-layout'
import { settleWithin } from '../common/settle-within'
import { descendsFrom, tipLineage } from '../format/lineage'
import type { SnapshotManifest } from '../format/manifest'
import { belongsTo, readSnapshotManifest } from '../format/read-manifests'
import { isMediaMissing } from '../media/find-blobs'
import { mediaHashCaches } from '../media/media-records'
import type { SyncPlace } from '../state/sync-folder'
import { verifySnapshot } from './verify-snapshot'

/** Names are written as `<device>/<file name>`. */
export type RemoteListing = {
  readonly snapshots: SnapshotManifest[]
  /** Files that will never be a snapshot of this workspace and that computer. */
  readonly ignored: string[]
  readonly arriving: string[]
  /** Those of `arriving` that list a file which no folder holds. */
  readonly missingMedia: string[]
}

const READ_TIMEOUT_MS = 15_000

const MANIFEST_NAME = new RegExp(String.raw`^${UUID_PATTERN}\.json$`)
/** Also the copies that a cloud client makes of a file, of which nobody has to know. */
const OTHER_SNAPSHOT_FILE_NAME = new RegExp(String.raw`^${UUID_PATTERN}.+\.(?:json|zst)$`)
/** Being published, or being downloaded by a client such as Syncthing. */
const UNFINISHED_NAME = /^\..*\.pending$|^[.~].*\.tmp$/

type Wanted = {
  readonly workspaceUuid: string
  readonly tip: SnapshotTip | null
  readonly localHashes: ReadonlySet<string>
}

/** Reads the other computers' folders. Their files arrive late, in any order, in part, or damaged. */
export async function listRemoteSnapshots(
  { deviceDir, workspaceUuid }: SyncPlace,
  tip: SnapshotTip | null,
): Promise<RemoteListing> {
  const hashCache = (await mediaHashCaches.read(workspaceUuid)) ?? {}
  const localHashes = new Set(Object.values(hashCache).map(({ sha256 }) => sha256))
  const listDevice = (device: string) =>
    listCompleteSnapshots(siblingDeviceDir(deviceDir, device), { workspaceUuid, tip, localHashes })
  const listings = await Promise.all((await listOtherDevices(deviceDir)).map(listDevice))
  return {
    snapshots: listings.flatMap(({ snapshots }) => snapshots),
    ignored: listings.flatMap(({ ignored }) => ignored),
    arriving: listings.flatMap(({ arriving }) => arriving),
    missingMedia: listings.flatMap(({ missingMedia }) => missingMedia),
  }
}

async function listCompleteSnapshots(deviceDir: string, wanted: Wanted): Promise<RemoteListing> {
  const listing: RemoteListing = { snapshots: [], ignored: [], arriving: [], missingMedia: [] }
  for (const name of await readDirNames(snapshotsDirOf(deviceDir))) {
    if (UNFINISHED_NAME.test(name) || OTHER_SNAPSHOT_FILE_NAME.test(name)) continue
    const shownName = `${basename(deviceDir)}/${name}`
    const manifest = await readListedManifest(deviceDir, name, wanted.workspaceUuid)
    if (typeof manifest === 'string') listing[manifest].push(shownName)
    else if (await isComplete(deviceDir, manifest, wanted)) listing.snapshots.push(manifest)
    else {
      listing.arriving.push(shownName)
      const isWaitingForMedia = await isMediaMissing(deviceDir, manifest, wanted.localHashes)
      if (isWaitingForMedia) listing.missingMedia.push(shownName)
    }
  }
  return listing
}

async function readListedManifest(deviceDir: string, name: string, workspaceUuid: string) {
  if (!MANIFEST_NAME.test(name)) return 'ignored'
  const path = join(snapshotsDirOf(deviceDir), name)
  const reading = await settleWithin(readSnapshotManifest(path), READ_TIMEOUT_MS, null)
  if (reading?.status !== 'ok') return reading?.status === 'invalid' ? 'ignored' : 'arriving'
  const { manifest } = reading
  const isInPlace =
    name === manifest.id + SNAPSHOT_MANIFEST_EXTENSION &&
    belongsTo(manifest, deviceDir, workspaceUuid)
  return isInPlace ? manifest : 'ignored'
}

async function isComplete(
  deviceDir: string,
  manifest: SnapshotManifest,
  { tip, localHashes }: Wanted,
) {
  // What the tip builds on is old news, whatever state its files are in.
  if (tip && descendsFrom(tipLineage(tip), manifest)) return true
  return settleWithin(verifySnapshot(deviceDir, manifest, localHashes), READ_TIMEOUT_MS, false)
}
