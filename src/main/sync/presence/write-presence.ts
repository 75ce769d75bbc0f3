/*
 * Writes the presence file by which other computers learn that this one is open, where it stands
 * and which of their snapshots it has seen. Both the heartbeat and reportSeenSnapshots go through
 * writeWorkspacePresence, which lines the writes up behind one another. What was seen is kept in
 * memory per workspace and goes out whole with the next write.
 */
import { randomBytes } from 'node:crypto'
import { basename } from 'node:path'
import { isDeepStrictEqual } from 'node:util'
import {
  NEWEST_FORMAT_VERSION,
  SYNC_PRESENCE_HEARTBEAT_MS,
  SYNC_PRESENCE_WRITE_WAIT_MS,
} from '../common/constants'
import { settleWithin } from '../common/settle-within'
import { warnOnFailure } from '../common/warn-on-failure'
import { lastPublished, type SnapshotManifest } from '../format/manifest'
import { openSyncFolder } from '../state/sync-folder'
import { syncStateStore } from '../state/sync-state'
import {
  syncPreference,
  syncPresenceTokensStore,
  syncReplacedDevicesStore,
} from '../state/sync-stores'
import { resolveOwnSyncDeviceDir } from './own-device'
import { readPresence, writePresenceFile } from './presence-file'

const sessionOpenSince = Date.now()
const seenSnapshotsByWorkspace = new Map<string, Record<string, string>>()

/** Tells the other computers when this one has their newest snapshots. */
export async function reportSeenSnapshots(
  uuid: string,
  snapshots: readonly SnapshotManifest[],
): Promise<void> {
  // The known record is copied, not changed, so the comparison below can tell whether anything is
  // new. Computers absent from this list keep their earlier entry.
  const known = seenSnapshotsByWorkspace.get(uuid) ?? {}
  const seen = { ...known }
  for (const { device } of snapshots) {
    const last = lastPublished(snapshots.filter(each => each.device === device))
    if (last) seen[device] = last.id
  }
  // Stored before the write, which reads the record from this map.
  seenSnapshotsByWorkspace.set(uuid, seen)
  if (!isDeepStrictEqual(seen, known)) await writeWorkspacePresence()
}

let lastWrite: Promise<unknown> = Promise.resolve()

/**
 * Never fails. Writes follow one another, since they share one pending file and the heartbeat runs
 * outside the operation queue.
 */
export async function writeWorkspacePresence({ closing = false } = {}): Promise<void> {
  // Taken before the wait, so lastSeen gives the time of the request even when an earlier write
  // holds it up.
  const now = Date.now()
  lastWrite = settleWithin(lastWrite, SYNC_PRESENCE_WRITE_WAIT_MS, null).then(() =>
    warnOnFailure('Could not update sync presence', () => writePresenceNow(closing, now)),
  )
  await lastWrite
}

async function writePresenceNow(closing: boolean, now: number): Promise<void> {
  const folder = await openSyncFolder('write')
  if (folder.status !== 'open') return
  const uuid = folder.workspaceUuid
  // This may switch to a new folder, so the token and the file below must use its result and not
  // the folder that was opened.
  const deviceDir = await resolveOwnSyncDeviceDir(folder)
  const writer = randomBytes(12).toString('hex')
  const carried = (await readPresence(deviceDir))?.writer
  // Recorded before the file is written. In the other order, a failure in between would leave a
  // token that this installation doesn't know, and the next check would take the folder for
  // shared. The token now in the file is passed along too, as it stays there if the write fails.
  syncPresenceTokensStore.record(uuid, basename(deviceDir), writer, carried)
  const replaces = syncReplacedDevicesStore.get(uuid)
  await writePresenceFile(deviceDir, {
    format: 1,
    writer,
    openSince: closing || !syncPreference.isEnabled() ? null : sessionOpenSince,
    lastSeen: now,
    tip: syncStateStore.get(uuid)?.tip?.reference.id ?? null,
    seen: seenSnapshotsByWorkspace.get(uuid) ?? {},
    reads: NEWEST_FORMAT_VERSION,
    ...(replaces.length > 0 && { replaces }),
  })
}

let timer: NodeJS.Timeout | undefined

function beat(): void {
  // Not awaited: a failed write is only warned about, so no rejection is left unhandled.
  if (syncPreference.isEnabled()) writeWorkspacePresence()
}

export const presenceHeartbeat = {
  start(): void {
    // A second start changes nothing, so there is only one interval at a time.
    if (timer) return
    // Without unref the interval alone would keep the process running. The direct beat below
    // spares the others the wait for the first interval.
    timer = setInterval(beat, SYNC_PRESENCE_HEARTBEAT_MS).unref()
    beat()
  },
  stop(): void {
    clearInterval(timer)
    // Cleared so that a later start sets up a new interval instead of returning early.
    timer = undefined
  },
}
