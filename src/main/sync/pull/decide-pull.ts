import { getSqliteConnection } from '@main/db/database'
import type { SnapshotTip } from '@shared/sync/snapshot-records'
import { readSchemaVersion } from '../format/database-facts'
import { descendsFrom } from '../format/lineage'
import {
  findFreshSnapshots,
  type SnapshotManifest,
  type SnapshotMediaFile,
} from '../format/manifest'
import { listWorkspaceMedia, mediaListsEqual } from '../media/list-media'
import { hashLiveDatabase } from '../state/live-hash'
import type { Standing } from './pull-source'

export type DecisionInput = {
  readonly tip: SnapshotTip | null
  /** The hash that means "unchanged since the tip", when it is not the tip's own. */
  readonly baseSha256: string | undefined
  readonly localSha256: string
  readonly localMedia: readonly SnapshotMediaFile[]
  readonly remote: readonly SnapshotManifest[]
  readonly appSchemaVersion: number
  readonly untouched: boolean
}

export type PullDecision =
  | { readonly action: 'none' }
  | {
      readonly action: 'adopt-reference' | 'fast-forward' | 'needs-update' | 'diverged'
      readonly snapshot: SnapshotManifest
    }

/** A snapshot is taken whole only when it builds on what this computer holds and on all other news. */
export function decidePull(input: DecisionInput): PullDecision {
  const fresh = findFreshSnapshots(input.tip, input.remote)
  // By lineage first: with a wrong clock, the newest by time may be long superseded.
  const isSuperseded = (old: SnapshotManifest) =>
    fresh.some(other => descendsFrom(other, old) && !descendsFrom(old, other))
  const snapshot = fresh.find(each => !isSuperseded(each)) ?? fresh[0]
  if (!snapshot) return { action: 'none' }

  // A new computer has nothing to choose between, even while the others have diverged.
  const isNew = !input.tip && input.untouched
  if (!isNew && !fresh.every(other => descendsFrom(snapshot, other))) {
    return { action: 'diverged', snapshot }
  }
  if (snapshot.database.sha256 === input.localSha256) {
    const isSame = mediaListsEqual(snapshot.media, input.localMedia)
    return { action: isSame ? 'adopt-reference' : 'fast-forward', snapshot }
  }
  if (!isNew && !continuesUnchangedTip(snapshot, input)) return { action: 'diverged', snapshot }
  const isTooNew = snapshot.schemaVersion > input.appSchemaVersion
  return { action: isTooNew ? 'needs-update' : 'fast-forward', snapshot }
}

function continuesUnchangedTip(snapshot: SnapshotManifest, input: DecisionInput): boolean {
  const { tip, localSha256, baseSha256 } = input
  if (!tip || !descendsFrom(snapshot, tip.reference)) return false
  return localSha256 === (baseSha256 ?? tip.reference.databaseSha256)
}

export async function decideForLiveWorkspace(
  { workspaceUuid, tip, state, untouched }: Standing,
  remote: readonly SnapshotManifest[],
): Promise<PullDecision> {
  return decidePull({
    tip,
    remote,
    untouched,
    baseSha256: state?.localSha256,
    localMedia: await listWorkspaceMedia(workspaceUuid),
    localSha256: await hashLiveDatabase(),
    appSchemaVersion: readSchemaVersion(getSqliteConnection()),
  })
}
