/*
 * Carries out the writer's choice between two diverged versions of a workspace. It runs as one
 * backup operation and takes the pull decision again, since the folder may have changed while the
 * writer was choosing. The other computer's snapshot is then prepared in a staging directory, and
 * one of two functions with the same parameters settles the matter: both back up the losing
 * version first, then record the outcome or replace the workspace. Only a settled divergence is
 * published.
 */
import { basename } from 'node:path'
import { getSqliteConnection } from '@main/db/database'
import { runBackupOperation } from '@main/storage/operation-queue'
import { removePath } from '@main/storage/paths'
import type { SetAsideLine } from '@shared/sync/snapshot-records'
import type { DivergenceSummary, FolderProblem, SyncVersionChoice } from '@shared/sync/sync-status'
import { warnOnFailure } from '../common/warn-on-failure'
import { readSchemaVersion } from '../format/database-facts'
import { withWorkSetAside } from '../format/lineage'
import { type SnapshotManifest, toSnapshotTip } from '../format/manifest'
import { guardAgainstChanges, unlessChangedHere } from '../install/change-guard'
import { setOtherVersionAsideUnsafe, setOwnVersionAsideUnsafe } from '../install/pre-adopt-backup'
import { type PreparedSnapshot, prepareSnapshot } from '../install/prepare-snapshot'
import { replaceWorkspaceUnsafe } from '../install/replace-workspace'
import { readMediaBaseline } from '../media/media-records'
import { publishSettlementUnsafe, recoverInterruptedPublish } from '../publish/publish-pass'
import { openSyncFolder } from '../state/sync-folder'
import { recordSettledDivergence } from '../state/sync-state'
import { decideForLiveWorkspace } from './decide-pull'
import { type PullSource, readPullSource } from './pull-source'

/** As the writer saw it. */
export type SeenDivergence = {
  readonly snapshot: SnapshotManifest
  readonly summary: DivergenceSummary
}

export type ChoiceStatus =
  | FolderProblem
  | 'kept'
  | 'installed'
  /** The divergence is no longer the one that the writer saw. */
  | 'replaced'
  | 'changed-here'
  | 'needs-update'
  | 'arriving'
  | 'invalid'

/**
 * Settles a divergence by one whole version. The other stays as a backup that is never pruned, and the
 * snapshot published afterwards builds on both, so the other computer follows without asking.
 */
export const chooseSyncVersion = (
  choice: SyncVersionChoice,
  { snapshot, summary }: SeenDivergence,
) =>
  runBackupOperation(async (): Promise<ChoiceStatus> => {
    const folder = await openSyncFolder('write')
    if (folder.status !== 'open')
      return folder.status === 'workspace-copy' ? 'replaced' : folder.status
    // Comes before the source is read, so that the decision rests on a tip that includes a publish
    // cut short earlier.
    await recoverInterruptedPublish(folder)
    const source = await readPullSource(folder)
    const decision = await decideForLiveWorkspace(source, source.remote.snapshots)
    // The summary that the writer read describes one snapshot, so the choice holds for that id
    // alone.
    if (decision.action !== 'diverged' || decision.snapshot.id !== snapshot.id) return 'replaced'
    const isTooNew = snapshot.schemaVersion > readSchemaVersion(getSqliteConnection())
    // A newer schema only stands in the way of loading. Keeping this computer's version remains
    // possible, as the other one is merely set aside.
    if (choice === 'other-computer' && isTooNew) return 'needs-update'

    // Needed for either choice: the snapshot is installed or becomes the backup.
    const preparation = await prepareSnapshot(source.deviceDir, decision.snapshot)
    if (preparation.status !== 'prepared') return preparation.status
    const { prepared } = preparation
    const keepsOwn = choice === 'this-computer'
    const settle = keepsOwn ? keepThisVersionUnsafe : loadOtherVersionUnsafe
    // The changes of the version that loses, since they describe what is set aside.
    const changes = keepsOwn ? summary.otherComputer : summary.thisComputer
    const choiceMade = { chosenOn: basename(source.deviceDir), changes }
    // The staged copy is removed even if settling throws, and a failure to remove it is only
    // logged, so it cannot hide the result.
    const { status } = await unlessChangedHere(() => settle(prepared, source, choiceMade)).finally(
      () => warnOnFailure('Could not remove staged snapshot', () => removePath(prepared.dir)),
    )
    if (status !== 'changed-here') {
      await publishSettlementUnsafe('Publishing a chosen sync version failed')
    }
    return status
  })

type ChoiceMade = Pick<SetAsideLine, 'chosenOn' | 'changes'>
type Settled = { readonly status: 'kept' | 'installed' }

async function keepThisVersionUnsafe(
  prepared: PreparedSnapshot,
  { tip }: PullSource,
  choiceMade: ChoiceMade,
): Promise<Settled> {
  const { manifest } = prepared
  // The backup comes first. Once the divergence is recorded as settled, the other version is no
  // longer offered, so a failure in between would lose sight of it.
  await setOtherVersionAsideUnsafe(prepared)
  // The losing tip is the first argument and the winning one the second, the reverse of the order
  // when the other version is loaded.
  const losing = withWorkSetAside(toSnapshotTip(manifest), tip, choiceMade)
  recordSettledDivergence(manifest.workspace, losing)
  return { status: 'kept' }
}

async function loadOtherVersionUnsafe(
  prepared: PreparedSnapshot,
  { workspaceUuid, state, tip }: PullSource,
  choiceMade: ChoiceMade,
): Promise<Settled> {
  // Taken before the backup, so that text written while the backup is made is noticed and not
  // replaced without a copy.
  const assertUnchanged = guardAgainstChanges()
  const { manifest } = prepared
  const backup = await setOwnVersionAsideUnsafe(manifest.device)
  // Without a tip this computer has no published line that the new state could name as set aside.
  await replaceWorkspaceUnsafe({
    prepared,
    assertUnchanged,
    backupPath: backup.path,
    baseline: await readMediaBaseline(workspaceUuid, state?.tip?.reference.id),
    keepsOwnMedia: false,
    merged: tip ? withWorkSetAside(tip, toSnapshotTip(manifest), choiceMade) : undefined,
  })
  return { status: 'installed' }
}
