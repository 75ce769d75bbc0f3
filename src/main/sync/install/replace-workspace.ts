import { replaceDatabaseAtomically } from '@main/backup/restore/replace-database'
import type { SnapshotTip } from '@shared/sync/snapshot-records'
import { warnOnFailure } from '../common/warn-on-failure'
import { standOn } from '../format/lineage'
import { type SnapshotMediaFile, toSnapshotTip } from '../format/manifest'
import { setAsideMediaRemovedElsewhere, withMediaInstalled } from '../media/install-media'
import { writeMediaBaseline } from '../media/media-records'
import { forgetWalCursor } from '../publish/publish-cache'
import { hashLiveDatabase } from '../state/live-hash'
import { syncStateStore } from '../state/sync-state'
import { guardAgainstChanges } from './change-guard'
import type { PreparedSnapshot } from './prepare-snapshot'

export type WorkspaceReplacement = {
  readonly prepared: PreparedSnapshot
  /** A verified backup of what is being replaced. */
  readonly backupPath: string
  readonly assertUnchanged: () => void
  /** The media of the previous tip; without it no deletion can be proven. */
  readonly baseline: readonly SnapshotMediaFile[] | null
  /** Whether a file that only this computer changed stays. */
  readonly keepsOwnMedia: boolean
  /** This computer's abandoned line, which the next publish must cover too. */
  readonly merged?: SnapshotTip | undefined
  /** Carries work of this computer into the snapshot, which is then no longer what its tip says. */
  readonly adapt?: (stagedPath: string) => void
}

/** Puts a snapshot in the workspace's place. It throws only while nothing has been replaced. */
export async function replaceWorkspaceUnsafe(replacement: WorkspaceReplacement): Promise<void> {
  const { prepared, backupPath, baseline, assertUnchanged, adapt } = replacement
  const { manifest, media, databasePath } = prepared
  const agreed = replacement.keepsOwnMedia ? baseline : null
  assertUnchanged()
  await withMediaInstalled({ media, backupPath, agreed }, () =>
    replaceDatabaseAtomically({ source: databasePath, adapt, beforeSwap: assertUnchanged }),
  )
  forgetWalCursor(manifest.workspace)
  await warnOnFailure('Could not record the installed snapshot', () => recordInstalled(replacement))
  await warnOnFailure('Could not set aside removed media', () =>
    setAsideMediaRemovedElsewhere(baseline ?? [], manifest.media, backupPath),
  )
  await warnOnFailure('Could not write the media baseline', () => writeMediaBaseline(manifest))
}

async function recordInstalled({ prepared: { manifest }, merged, adapt }: WorkspaceReplacement) {
  // What was carried over may come from a backup that was restored here.
  const restoredFrom = adapt && syncStateStore.get(manifest.workspace)?.restoredFrom
  const state = { ...standOn(toSnapshotTip(manifest), merged), restoredFrom }
  syncStateStore.set(manifest.workspace, state)
  if (adapt) return
  // Opening the database may have migrated it, which is not the writer's work. A write that gets in
  // while it is hashed is, and must not pass for "unchanged since the tip".
  const assertUnchanged = guardAgainstChanges()
  const localSha256 = await hashLiveDatabase()
  assertUnchanged()
  if (localSha256 !== manifest.database.sha256) {
    syncStateStore.set(manifest.workspace, { ...state, localSha256 })
  }
}
