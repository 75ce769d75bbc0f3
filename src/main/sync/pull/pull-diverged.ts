import { basename } from 'node:path'
import { getSqliteConnection } from '@main/db/database'
import type { DivergenceSummary } from '@shared/sync/sync-status'
import { unanalyzedDivergence } from '../analysis/analyze-divergence'
import { manifestPathOf } from '../common/folder-layout'
import { readSchemaVersion } from '../format/database-facts'
import { descendsFrom, tipLineage } from '../format/lineage'
import type { SnapshotManifest } from '../format/manifest'
import { readSnapshotManifest } from '../format/read-manifests'
import { isUnmergeable } from '../merge/merge-divergence'
import {
  analyzeStagedDivergence,
  prepareDivergenceSnapshots,
  readCommonAncestors,
} from '../merge/prepare-divergence'
import type { PullResult } from './pull-outcome'
import type { PullSource } from './pull-source'

/** Prepares a merge where one of the computers only changed documents; else the writer must choose. */
export async function pullDiverged(
  source: PullSource,
  snapshot: SnapshotManifest,
): Promise<PullResult> {
  const { deviceDir, tip, state } = source
  const askWriter = (summary: DivergenceSummary) =>
    ({ status: 'diverged', snapshot, summary }) as const
  if (snapshot.schemaVersion > readSchemaVersion(getSqliteConnection())) {
    return { status: 'needs-update', snapshot }
  }
  if (await waitsForCrossedMerge(source, snapshot)) return { status: 'none' }

  const common =
    tip && state?.tip && (await readCommonAncestors(deviceDir, tipLineage(tip), snapshot))
  if (!common?.areRelated) return askWriter(unanalyzedDivergence('no-common-ancestor'))

  let summary: DivergenceSummary | undefined
  const { snapshots, isCertain } = common
  // After crossed merges there are several, and what one of them lacks would read as new on both sides.
  for (const manifest of snapshots) {
    const base = { manifest, isCertain }
    const pair = await prepareDivergenceSnapshots(deviceDir, snapshot, base)
    if (pair.status === 'base-unavailable') continue
    if (pair.status !== 'prepared') return pair
    const { prepared } = pair
    const analysis = await analyzeStagedDivergence(prepared, prepared.mergeBase)
    if (analysis.merge && !isUnmergeable(snapshot.id)) return { status: 'ready', prepared }
    summary ??= analysis.summary
  }
  return askWriter(summary ?? unanalyzedDivergence('common-ancestor-gone'))
}

const CROSSED_MERGE_WAIT_MS = 90_000

let crossed: { readonly snapshotId: string; readonly seenAt: number } | undefined

/**
 * Two computers that settle with each other at the same moment have diverged again, and could go on
 * like that for ever. The one whose name sorts last gives the other a while to finish alone.
 */
async function waitsForCrossedMerge({ deviceDir, tip }: PullSource, snapshot: SnapshotManifest) {
  const ownDevice = basename(deviceDir)
  if (!tip || !snapshot.merged || ownDevice < snapshot.device) return false
  const own = await readSnapshotManifest(manifestPathOf(deviceDir, tip.reference.id))
  const settledHere = own.status === 'ok' && own.manifest.merged
  const isCrossed =
    settledHere &&
    descendsFrom(snapshot, settledHere) &&
    descendsFrom(own.manifest, snapshot.merged)
  if (!isCrossed) return false
  if (crossed?.snapshotId !== snapshot.id) {
    crossed = { snapshotId: snapshot.id, seenAt: performance.now() }
  }
  return performance.now() - crossed.seenAt < CROSSED_MERGE_WAIT_MS
}
