/*
 * Describes the other computers of a workspace by joining what they published with what their
 * presence files say. readDevices gathers the facts from disk and stores, toSyncDevices turns them
 * into a sorted list, and describeDevice works out a single entry. A pull can hand over snapshots
 * it has already read, while refreshSyncDevices first reads the manifests itself and then takes
 * the same path.
 */
import { basename } from 'node:path'
import type { ReplacedDevice } from '@shared/sync/snapshot-records'
import type { SyncDevice } from '@shared/sync/sync-status'
import { SYNC_DEVICE_ACTIVE_MS, SYNC_DEVICE_RETIRED_MS } from '../common/constants'
import { listOtherDevices, siblingDeviceDir } from '../common/folder-layout'
import { lastPublished, type SnapshotManifest } from '../format/manifest'
import { readDeviceManifests } from '../format/read-manifests'
import { openSyncFolder, type SyncPlace } from '../state/sync-folder'
import { syncReplacedDevicesStore } from '../state/sync-stores'
import { findReplacedFolders, type Presence, readOtherDevicesPresence } from './presence-file'

/**
 * The current time is among the facts, so the list is computed without touching clock or disk, and
 * its entries are all measured against one moment.
 */
export type DeviceFacts = {
  readonly snapshots: readonly SnapshotManifest[]
  readonly presenceByDevice: ReadonlyMap<string, Presence>
  readonly ownDevice: string
  readonly ownManifests: readonly SnapshotManifest[]
  readonly ownReplaced: readonly ReplacedDevice[]
  readonly now: number
}

/**
 * A missing time counts as -1, which ranks below any presence time, so a computer with neither
 * time sorts last.
 */
const latestActivity = (device: Pick<SyncDevice, 'lastPublishedAt' | 'lastSeenAt'>) =>
  Math.max(device.lastPublishedAt ?? -1, device.lastSeenAt ?? -1)

/** The other computers, the most recently active first. */
export function toSyncDevices(facts: DeviceFacts): SyncDevice[] {
  const { snapshots, presenceByDevice, ownReplaced } = facts
  const isReplaced = findReplacedFolders(presenceByDevice.values(), ownReplaced)
  // A computer may have published without a readable presence file, or the reverse. Either source
  // is enough to list it, and the set keeps it to one entry.
  const names = new Set([...snapshots.map(({ device }) => device), ...presenceByDevice.keys()])
  // Activity has to be known before a replaced folder can be dropped: with a claim made at 1000, a
  // folder last active at 1000 is hidden and one active at 1001 is listed.
  return Array.from(names, name => describeDevice(name, facts))
    .filter(device => !isReplaced(device.name, latestActivity(device)))
    .sort((a, b) => latestActivity(b) - latestActivity(a) || a.name.localeCompare(b.name))
}

function describeDevice(name: string, facts: DeviceFacts): SyncDevice {
  const { snapshots, ownManifests, ownDevice, now } = facts
  const presence = facts.presenceByDevice.get(name)
  const newest = lastPublished(snapshots.filter(({ device }) => device === name))
  const newestOwn = lastPublished(ownManifests)
  // The other computer names the snapshot by id. If that one is no longer among the own manifests,
  // or there is no presence, nothing is found and hasChangesFromAt becomes null.
  const seen = ownManifests.find(({ id }) => id === presence?.seen[ownDevice])
  const times = {
    lastPublishedAt: newest?.createdAt ?? null,
    lastSeenAt: presence?.lastSeen ?? null,
  }
  const isActive = presence && now - presence.lastSeen <= SYNC_DEVICE_ACTIVE_MS
  // If this computer has published nothing and the other has seen nothing, both ids are undefined,
  // so hasYourLatest is true.
  return {
    name,
    ...times,
    openSince: isActive ? presence.openSince : null,
    hasChangesFromAt: seen?.createdAt ?? null,
    hasYourLatest: seen?.id === newestOwn?.id,
    // whatever its own clock says, a computer that saw a recent snapshot of this one still syncs
    retired: now - Math.max(latestActivity(times), seen?.createdAt ?? -1) >= SYNC_DEVICE_RETIRED_MS,
  }
}

export async function readDevices(
  { deviceDir, workspaceUuid }: SyncPlace,
  snapshots: readonly SnapshotManifest[],
): Promise<SyncDevice[]> {
  const [presenceByDevice, ownManifests] = await Promise.all([
    readOtherDevicesPresence(deviceDir),
    readDeviceManifests(deviceDir, workspaceUuid),
  ])
  return toSyncDevices({
    snapshots,
    presenceByDevice,
    ownManifests,
    ownDevice: basename(deviceDir),
    ownReplaced: syncReplacedDevicesStore.get(workspaceUuid),
    now: Date.now(),
  })
}

/** The list without a pull: nothing is hashed. Null when the folder can't be read. */
export async function refreshSyncDevices(): Promise<SyncDevice[] | null> {
  // Null stands for a folder that is closed or fails to read, whereas an empty list means that
  // there are no other computers to show.
  try {
    const folder = await openSyncFolder('read')
    if (folder.status !== 'open') return null
    const { deviceDir, workspaceUuid } = folder
    const readManifests = (device: string) =>
      readDeviceManifests(siblingDeviceDir(deviceDir, device), workspaceUuid)
    const manifests = await Promise.all((await listOtherDevices(deviceDir)).map(readManifests))
    // The await keeps a rejection inside this try. Returning the bare promise would let it pass
    // the catch and reach the caller.
    return await readDevices(folder, manifests.flat())
  } catch {
    return null
  }
}
