import type { SegmentActivity } from '@pages/foundation/data/stats/writing-stats'
import type { Translate } from '@pages/foundation/texts/text-keys'
import type { SegmentMetric } from '../dashboard-preferences'

/** The most active segments have a colour each; all others share one. */
export const RANK_COLORS = [
  'var(--colour-1)',
  'var(--colour-2)',
  'var(--colour-3)',
  'var(--colour-4)',
  'var(--primary)',
]
export const OTHERS_COLOR = 'var(--muted-foreground)'

export type RankedSegment = ReturnType<typeof rankSegments>[number]

export const rankSegments = (
  activity: readonly SegmentActivity[],
  metric: SegmentMetric,
  t: Translate,
) =>
  activity
    .toSorted((a, b) => b[metric] - a[metric] || a.id - b.id)
    .map((row, rank) => ({
      ...row,
      name: row.name ?? t('dashboard.progress.unavailableSegment', { id: row.id }),
      value: row[metric],
      color: row[metric] > 0 ? (RANK_COLORS[rank] ?? OTHERS_COLOR) : undefined,
    }))
