import { getSqliteConnection } from '@main/db/database'
import type { DivergenceSummary } from '@shared/sync/sync-status'
import { unanalyzedDivergence } from '../analysis/analyze-divergence'
import { readSchemaVersion } from '../format/database-facts'
import { findChosenRestore, tipLineage } from '../format/lineage'
import { type SnapshotManifest, toSnapshotTip } from '../format/manifest'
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

  const common =
    tip && state?.tip && (await readCommonAncestors(deviceDir, tipLineage(tip), snapshot))
  if (!tip || !common?.areRelated) return askWriter(unanalyzedDivergence('no-common-ancestor'))
  if (common.isArriving) return { status: 'arriving' }

  let summary: DivergenceSummary | undefined
  const { snapshots, isCertain } = common
  // After crossed merges there are several, and what one of them lacks would read as new on both sides.
  for (const manifest of snapshots) {
    const others = snapshots.filter(each => each !== manifest)
    const base = { manifest, isCertain }
    const pair = await prepareDivergenceSnapshots(deviceDir, snapshot, base, others)
    if (pair.status === 'base-unavailable') continue
    if (pair.status !== 'prepared') return pair
    const { prepared } = pair
    const analysis = await analyzeStagedDivergence(prepared, prepared.mergeBase)
    if (analysis.merge && !isUnmergeable(snapshot.id)) {
      // This computer's version gives way to none that it merely takes texts from, but a restored backup takes
      // texts back.
      return {
        status: 'ready',
        prepared,
        ...(analysis.merge.keeps === 'local' && {
          chosen: findChosenRestore(tip, toSnapshotTip(snapshot)),
        }),
      }
    }
    summary ??= analysis.summary
  }
  return askWriter(summary ?? unanalyzedDivergence('common-ancestor-gone'))
}
