import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { getSqliteConnection } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { assignMissingSyncIdentities } from '@main/db/sync-identities'
import { pathExists } from '@main/storage/paths'
import { siblingDeviceDir } from '../common/folder-layout'
import { findCommonAncestorHandoffs, type SnapshotLineage } from '../format/lineage'
import { newestFirst, type SnapshotManifest } from '../format/manifest'
import { readDeviceManifests } from '../format/read-manifests'
import {
  assembleDatabase,
  discard,
  type Preparation,
  type PreparedSnapshot,
  resetStagingFolder,
  type StagedDatabase,
  withStagedMedia,
} from '../install/prepare-snapshot'
import { getSyncStagingDir } from '../state/staging'
import { syncThread } from '../worker/sync-thread'

/**
 * The snapshot that both sides last shared. When it was pruned no older one stands in: edits made
 * between the two would count as changes on both sides.
 */
export async function findCommonAncestorManifest(
  ownDeviceDir: string,
  local: SnapshotLineage,
  remote: SnapshotManifest,
): Promise<SnapshotManifest | undefined> {
  const [shared] = findCommonAncestorHandoffs(local, remote)
  if (!shared) return undefined
  const folder = siblingDeviceDir(ownDeviceDir, shared.device)
  return newestFirst(await readDeviceManifests(folder, remote.workspace)).find(
    ({ line }) => line.start === shared.start && line.position === shared.through,
  )
}

/** Stages the other computer's snapshot beside the ancestor. A pair verified before is used again. */
export async function prepareDivergenceSnapshots(
  ownDeviceDir: string,
  manifest: SnapshotManifest,
  ancestor: SnapshotManifest,
): Promise<Preparation<Required<PreparedSnapshot>> | { readonly status: 'base-unavailable' }> {
  const dir = join(getSyncStagingDir(), 'divergence', manifest.id)
  const remote = { manifest, databasePath: join(dir, `remote-${manifest.id}.db`) }
  const mergeBase = { manifest: ancestor, databasePath: join(dir, `base-${ancestor.id}.db`) }
  const marker = join(dir, 'verified')
  const files = [marker, remote.databasePath, mergeBase.databasePath]
  if (!(await Promise.all(files.map(pathExists))).every(Boolean)) {
    await resetStagingFolder('divergence', manifest.id)
    const remoteStatus = await assembleDatabase(ownDeviceDir, remote, { cachesBase: true })
    if (remoteStatus !== 'ok') return discard(dir, remoteStatus)
    const baseStatus = await assembleDatabase(ownDeviceDir, mergeBase, { cachesBase: false })
    if (baseStatus === 'invalid') return discard(dir, 'base-unavailable')
    if (baseStatus !== 'ok') return discard(dir, baseStatus)
    await writeFile(marker, `${manifest.database.sha256}\n${ancestor.database.sha256}\n`)
  }
  return withStagedMedia(ownDeviceDir, { ...remote, dir, mergeBase })
}

/** Compares the staged pair with the live database, on the worker thread. */
export function analyzeStagedDivergence(remote: StagedDatabase, base: StagedDatabase) {
  assignMissingSyncIdentities(getSqliteConnection())
  return syncThread.run('analyze', {
    base: base.databasePath,
    local: getDatabasePath(),
    remote: remote.databasePath,
  })
}
