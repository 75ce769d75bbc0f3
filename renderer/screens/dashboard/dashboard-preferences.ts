/*
 * Defines the dashboard's stored choices, each with its storage key and the value used before
 * anything is chosen.
 */
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import type { ProgressPeriod } from '@shared/stats/progress-period'

export type SegmentMetric = 'wordsAdded' | 'wordsRemoved'

export const dashboardTabAtom = storedAtom('dashboard-tab', 'home')
export const progressPeriodAtom = storedAtom<ProgressPeriod>('dashboard-progress-period', 'week')
export const pacePeriodAtom = storedAtom<ProgressPeriod>('dashboard-pace-period', 'all')
export const segmentPeriodAtom = storedAtom<ProgressPeriod>(
  'dashboard-segment-activity-period',
  'week',
)
export const segmentMetricAtom = storedAtom<SegmentMetric>(
  'dashboard-segment-activity-metric',
  'wordsAdded',
)
/**
 * The default is read once, when the module loads. The calendar shows another year if this one has
 * no data.
 */
export const selectedYearAtom = storedAtom('dashboard-selected-year', new Date().getFullYear())
