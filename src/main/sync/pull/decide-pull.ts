/*
 * Chooses what a pull does with the snapshots that other computers have published.
 * decideForLiveWorkspace reads the open database, its media and its schema version, and hands them
 * to decidePull, which works on its input alone and changes nothing. The decision names at most
 * one snapshot, and acting on it is left to the caller.
 */
import { getSqliteConnection } from '@main/db/database'
import type { SnapshotTip } from '@shared/sync/snapshot-records'
import { readSchemaVersion } from '../format/database-facts'
import { holdsWorkOf, tipLineage } from '../format/lineage'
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

/** A snapshot is taken whole only when it holds everything that was done here. */
export function decidePull(input: DecisionInput): PullDecision {
  const { tip, localSha256, untouched } = input
  // With neither a stored hash nor a tip the right side is undefined, so this is false and only
  // `untouched` counts.
  const isUnchanged = localSha256 === (input.baseSha256 ?? tip?.reference.databaseSha256)
  const holdsOwnWork = (snapshot: SnapshotManifest) =>
    tip ? isUnchanged && holdsWorkOf(snapshot, tipLineage(tip)) : untouched
  const isMergedHere = (snapshot: SnapshotManifest) =>
    tip !== null && holdsWorkOf(tipLineage(tip), snapshot)
  // What was written here since a merge is published next, and then the others go on with that.
  const fresh = findFreshSnapshots(tip, input.remote).filter(
    each => isUnchanged || !isMergedHere(each),
  )
  // The snapshot that holds the work of all the others wins. When two have diverged none does, and
  // the first in the list is taken.
  const snapshot = fresh.find(each => fresh.every(other => holdsWorkOf(each, other))) ?? fresh[0]
  if (!snapshot) return { action: 'none' }
  // With equal databases only the media can differ, so lineage need not be asked.
  if (snapshot.database.sha256 === localSha256) {
    const isSame = mediaListsEqual(snapshot.media, input.localMedia)
    return { action: isSame ? 'adopt-reference' : 'fast-forward', snapshot }
  }
  if (!holdsOwnWork(snapshot)) return { action: 'diverged', snapshot }
  // Asked after divergence: a diverged snapshot with a newer schema is reported as diverged.
  const isTooNew = snapshot.schemaVersion > input.appSchemaVersion
  return { action: isTooNew ? 'needs-update' : 'fast-forward', snapshot }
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
