import { basename, dirname, join } from 'node:path'
import { getSqliteConnection } from '@main/db/database'
import {
  type SnapshotTip,
  type SyncWorkspaceState,
  uuidSchema,
} from '@shared/sync/snapshot-records'
import type { WorkspaceToJoin } from '@shared/sync/sync-status'
import { listVisibleFolders } from '../common/folder-layout'
import { readWorkspaceUuid } from '../format/database-facts'
import {
  descendsFrom,
  mayLackLines,
  recallLines,
  tipLineage,
  tipWithSettledDivergence,
} from '../format/lineage'
import { newestFirst, type SnapshotManifest } from '../format/manifest'
import { readDeviceManifests } from '../format/read-manifests'
import type { SyncPlace } from '../state/sync-folder'
import { syncStateStore } from '../state/sync-state'
import { isWorkspaceUntouched } from '../state/untouched-workspace'
import { listRemoteSnapshots, type RemoteListing } from './remote-snapshots'

/** Where the open workspace stands in the history of the workspace it pulls from. */
export type Standing = {
  readonly workspaceUuid: string
  readonly state: SyncWorkspaceState | undefined
  readonly tip: SnapshotTip | null
  /** Nothing was ever written or synced here. */
  readonly untouched: boolean
}

export type PullSource = SyncPlace & Standing & { readonly remote: RemoteListing }

export function readStanding(workspaceUuid: string): Standing {
  const connection = getSqliteConnection()
  const openUuid = readWorkspaceUuid(connection)
  // What this computer once knew of a workspace that it now joins describes another database.
  const state = workspaceUuid === openUuid ? syncStateStore.get(openUuid) : undefined
  const untouched = !syncStateStore.get(openUuid)?.tip && isWorkspaceUntouched(connection)
  return { workspaceUuid, state, tip: tipWithSettledDivergence(state), untouched }
}

export async function readPullSource(place: SyncPlace): Promise<PullSource> {
  const standing = readStanding(place.workspaceUuid)
  const remote = await listRemoteSnapshots(place, standing.tip)
  const source = { ...standing, deviceDir: place.deviceDir, remote }
  const mayRecall =
    standing.state?.tip && [standing.state.tip, ...remote.snapshots].some(mayLackLines)
  return mayRecall ? withLinesRecalled(source) : source
}

/** What older versions left out counts as news again, and would be loaded or asked about for ever. */
async function withLinesRecalled(source: PullSource): Promise<PullSource> {
  const { workspaceUuid, deviceDir, remote, state } = source
  const known = [...remote.snapshots, ...(await readDeviceManifests(deviceDir, workspaceUuid))]
  const tip = state?.tip && recallLines(state.tip, state.tip.reference, known)
  if (tip && tip !== state.tip) syncStateStore.set(workspaceUuid, { ...state, tip })
  const standing = readStanding(workspaceUuid)
  const isHeld = (each: SnapshotManifest) =>
    standing.tip !== null && descendsFrom(tipLineage(standing.tip), each)
  const snapshots = remote.snapshots.map(each =>
    isHeld(each) ? each : recallLines(each, each, known),
  )
  return { ...standing, deviceDir, remote: { ...remote, snapshots } }
}

/** The open workspace, or on a new computer the one it joins. With several to join, the writer picks. */
export async function findPullSource(
  place: SyncPlace,
): Promise<PullSource | { readonly workspaces: WorkspaceToJoin[] }> {
  const own = await readPullSource(place)
  if (!own.untouched || own.remote.snapshots.length > 0) return own
  const syncRoot = dirname(dirname(place.deviceDir))
  const workspaces = await listWorkspacesToJoin(syncRoot, place.workspaceUuid)
  if (workspaces.length === 0) return own
  const chosen =
    workspaces.length === 1
      ? workspaces[0]
      : workspaces.find(({ uuid }) => uuid === own.state?.join)
  if (!chosen) return { workspaces }
  const deviceDir = join(syncRoot, chosen.uuid, basename(place.deviceDir))
  return readPullSource({ workspaceUuid: chosen.uuid, deviceDir })
}

/** One that this computer saved last can be opened here already. */
export async function listWorkspacesOfOthers({ deviceDir, workspaceUuid }: SyncPlace) {
  const workspaces = await listWorkspacesToJoin(dirname(dirname(deviceDir)), workspaceUuid)
  return workspaces.filter(({ device }) => device !== basename(deviceDir))
}

/** Reads manifests only: an online-only client would else download a database to show a name. */
async function listWorkspacesToJoin(syncRoot: string, ownUuid: string): Promise<WorkspaceToJoin[]> {
  const workspaces: WorkspaceToJoin[] = []
  for (const uuid of await listVisibleFolders(syncRoot)) {
    if (uuid === ownUuid.toLowerCase() || !uuidSchema.safeParse(uuid).success) continue
    const newest = await findNewestManifest(join(syncRoot, uuid), uuid).catch(() => undefined)
    if (!newest) continue
    const { device, createdAt, projects = null } = newest
    workspaces.push({ uuid, device, createdAt, projects })
  }
  return workspaces.sort((a, b) => b.createdAt - a.createdAt)
}

async function findNewestManifest(folder: string, uuid: string) {
  const devices = await listVisibleFolders(folder)
  const manifests = await Promise.all(
    devices.map(name => readDeviceManifests(join(folder, name), uuid)),
  )
  return newestFirst(manifests.flat())[0]
}
