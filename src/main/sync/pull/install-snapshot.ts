/*
 * Installs a prepared snapshot in the open workspace, by a merge when it carries a merge base and
 * otherwise by a fast-forward. The fast-forward decides anew on the live database, backs up what
 * it replaces and only then swaps. adoptPreparedSnapshot runs this in the queue of backup
 * operations, while installPreparedSnapshotUnsafe does no queueing of its own.
 */
import { runBackupOperation } from '@main/storage/operation-queue'
import { pathExists, removePath } from '@main/storage/paths'
import { debugLogger } from '@main/utils/logger'
import type { InstalledRestore } from '@shared/sync/sync-status'
import { warnOnFailure } from '../common/warn-on-failure'
import { descendsFrom, tipLeftBehind } from '../format/lineage'
import { toSnapshotTip } from '../format/manifest'
import { guardAgainstChanges, unlessChangedHere } from '../install/change-guard'
import {
  backUpReplacedVersionUnsafe,
  prunePreAdoptBackupsQuietlyUnsafe,
} from '../install/pre-adopt-backup'
import type { PreparedSnapshot } from '../install/prepare-snapshot'
import { replaceWorkspaceUnsafe } from '../install/replace-workspace'
import { readMediaBaseline } from '../media/media-records'
import { mergeDivergedDocumentsUnsafe } from '../merge/merge-divergence'
import { writeWorkspacePresence } from '../presence/write-presence'
import { syncPreference, syncWorkspaceFolderStore } from '../state/sync-stores'
import { readWorkspaceFolder } from '../state/workspace-copy'
import { decideForLiveWorkspace } from './decide-pull'
import { readStanding } from './pull-source'

export type InstallResult =
  | { readonly status: 'installed'; readonly restore?: InstalledRestore }
  /** Something was written here meanwhile, or the staged copy no longer applies. Nothing changed. */
  | { readonly status: 'changed-here' | 'replaced' }

/** The page has flushed its editors and holds their saves. */
export const adoptPreparedSnapshot = (prepared: PreparedSnapshot) =>
  runBackupOperation(() => installPreparedSnapshotUnsafe(prepared))

export async function installPreparedSnapshotUnsafe(
  prepared: PreparedSnapshot,
): Promise<InstallResult> {
  const { mergeBase } = prepared
  const result = await unlessChangedHere<InstallResult>(() =>
    mergeBase ? mergeDivergedDocumentsUnsafe(prepared, mergeBase) : fastForwardUnsafe(prepared),
  )
  // The tip named there keeps the other computer from pruning the next merge's ancestor.
  if (result.status === 'installed') await writeWorkspacePresence()
  return result
}

async function fastForwardUnsafe(prepared: PreparedSnapshot): Promise<InstallResult> {
  const { manifest } = prepared
  const { workspace } = manifest
  // The prepared folder is removed after an install, so a second attempt with the same snapshot
  // ends here.
  if (!(await pathExists(prepared.databasePath))) return { status: 'replaced' }
  // Taken before the standing is read, so that a save during any of the awaits below is noticed at
  // the swap.
  const assertUnchanged = guardAgainstChanges()
  const standing = readStanding(workspace)
  // Only this manifest is weighed. A save since the preparation turns the answer into 'diverged',
  // for example, and nothing is installed.
  const { action } = await decideForLiveWorkspace(standing, [manifest])
  if (action !== 'fast-forward') return { status: 'changed-here' }

  const { backupPath, restore } = await backUpReplacedVersionUnsafe(
    workspace,
    toSnapshotTip(manifest),
  )
  const previous = standing.state?.tip?.reference
  // The stored media list serves for comparison only when the snapshot descends from the tip it
  // belongs to. Otherwise there is no baseline.
  const continuesTip = previous && descendsFrom(manifest, previous)
  const baseline = continuesTip ? await readMediaBaseline(workspace, previous.id) : null
  if (standing.untouched) {
    // Before the swap: a computer that joins a workspace and then crashes must still sync it.
    syncWorkspaceFolderStore.set(workspace, readWorkspaceFolder())
    syncPreference.setEnabled(workspace, true)
  }
  await replaceWorkspaceUnsafe({
    prepared,
    backupPath,
    baseline,
    assertUnchanged,
    keepsOwnMedia: true,
    merged: tipLeftBehind(standing.tip, manifest),
  })
  // The install is already done, so a folder that cannot be removed is worth a warning but must
  // not make it fail.
  await warnOnFailure('Could not remove installed snapshot', () => removePath(prepared.dir))
  await prunePreAdoptBackupsQuietlyUnsafe()

  if (!restore) return { status: 'installed' }
  debugLogger.backup('info', 'Installed a snapshot that replaced work of this computer', restore)
  return { status: 'installed', restore }
}
