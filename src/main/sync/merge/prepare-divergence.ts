/*
 * Brings two diverged computers' data side by side so that they can be compared. Shared ancestors
 * are looked up in the manifests of the devices that both lineages name. The remote snapshot and
 * one or more ancestors are then assembled in a staging folder keyed by the remote manifest's id,
 * and the comparison runs on those files and the live database. Staging has to succeed before the
 * comparison, which takes its paths from the staged result.
 */
import { existsSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { getSqliteConnection } from '@main/db/database'
import { getDatabasePath } from '@main/db/database-path'
import { assignMissingSyncIdentities } from '@main/db/sync-identities'
import { pathExists, removePath } from '@main/storage/paths'
import { siblingDeviceDir } from '../common/folder-layout'
import { findCommonAncestorHandoffs, type SnapshotLineage } from '../format/lineage'
import { findCommonAncestors, newestFirst, type SnapshotManifest } from '../format/manifest'
import { readDeviceManifests } from '../format/read-manifests'
import {
  assembleDatabase,
  discard,
  type MergeBase,
  type Preparation,
  type PreparedSnapshot,
  resetStagingFolder,
  type StagedDatabase,
  withStagedMedia,
} from '../install/prepare-snapshot'
import { getSyncStagingDir } from '../state/staging'
import { syncThread } from '../worker/sync-thread'

/** The snapshots that both sides last shared, as far as the sync folder holds them. */
export async function readCommonAncestors(
  ownDeviceDir: string,
  local: SnapshotLineage,
  remote: SnapshotManifest,
) {
  // Several handoffs can name one device. The set makes handoffs from A, A and B cost two folder
  // reads instead of three.
  const devices = new Set(findCommonAncestorHandoffs(local, remote).map(({ device }) => device))
  const manifests = await Promise.all(
    Array.from(devices, device =>
      readDeviceManifests(siblingDeviceDir(ownDeviceDir, device), remote.workspace),
    ),
  )
  const common = findCommonAncestors(local, remote, newestFirst(manifests.flat()))
  // Relatedness comes from the handoffs, not from the manifests found, so it stays true when the
  // shared snapshots are no longer in the folder.
  return { ...common, areRelated: devices.size > 0 }
}

/** Stages the other computer's snapshot beside the ancestor. A pair verified before is used again. */
export async function prepareDivergenceSnapshots(
  ownDeviceDir: string,
  manifest: SnapshotManifest,
  ancestor: Pick<MergeBase, 'manifest' | 'isCertain'>,
  others: readonly SnapshotManifest[],
): Promise<Preparation<Required<PreparedSnapshot>> | { readonly status: 'base-unavailable' }> {
  const dir = join(getSyncStagingDir(), 'divergence', manifest.id)
  const remote = { manifest, databasePath: join(dir, `remote-${manifest.id}.db`) }
  const pathOf = ({ id }: SnapshotManifest) => join(dir, `base-${id}.db`)
  const mergeBase = { ...ancestor, databasePath: pathOf(ancestor.manifest) }
  const marker = join(dir, 'verified')
  const files = [marker, remote.databasePath, mergeBase.databasePath]
  // The marker alone is not enough: both main databases must still exist too. Further ancestors
  // are optional and so are not checked here.
  if (!(await Promise.all(files.map(pathExists))).every(Boolean)) {
    await resetStagingFolder('divergence', manifest.id)
    const remoteStatus = await assembleDatabase(ownDeviceDir, remote, { cachesBase: true })
    if (remoteStatus !== 'ok') return discard(dir, remoteStatus)
    const further = others.map(each => ({ manifest: each, databasePath: pathOf(each) }))
    // A file still arriving abandons the whole attempt, even for an optional ancestor. Any other
    // failure is fatal only for the main base; a further ancestor is just removed and skipped.
    for (const staged of [mergeBase, ...further]) {
      const status = await assembleDatabase(ownDeviceDir, staged, { cachesBase: false })
      if (status === 'arriving') return discard(dir, status)
      if (status === 'ok') continue
      if (staged === mergeBase) return discard(dir, 'base-unavailable')
      await removePath(staged.databasePath)
    }
    // Written last, so an interrupted run leaves no marker and the next call stages again.
    await writeFile(marker, `${manifest.database.sha256}\n${ancestor.manifest.database.sha256}\n`)
  }
  // A reused folder has no statuses to consult, so the disk tells which optional ancestors were
  // staged.
  const staged = others.map(pathOf).filter(path => existsSync(path))
  const base = { ...mergeBase, others: staged }
  return withStagedMedia(ownDeviceDir, { ...remote, dir, mergeBase: base })
}

/** Compares the staged pair with the live database, on the worker thread. */
export function analyzeStagedDivergence(remote: StagedDatabase, base: MergeBase) {
  // Must come before the worker starts, so that the live rows it compares already have their
  // identities.
  assignMissingSyncIdentities(getSqliteConnection())
  const { databasePath, isCertain } = base
  const paths = { base: databasePath, local: getDatabasePath(), remote: remote.databasePath }
  return syncThread.run('analyze', paths, isCertain)
}
