/*
 * Offers the progress periods as a segmented control with short labels, and longer tooltips that
 * depend on whether the chart looks back or ahead.
 */
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { PROGRESS_PERIODS, type ProgressPeriod } from '@shared/stats/progress-period'

/**
 * Prefixes of translation keys: 'past' with 'week' gives 'dashboard.progress.periods.week'.
 */
const TOOLTIPS = {
  past: 'dashboard.progress.periods',
  future: 'dashboard.smartGraph.nextPeriods',
} as const

type PeriodPickerProps = {
  readonly label: string
  readonly value: ProgressPeriod
  readonly direction?: keyof typeof TOOLTIPS
  readonly onChange: (period: ProgressPeriod) => void
}

export function PeriodPicker({ label, value, direction = 'past', onChange }: PeriodPickerProps) {
  const { t } = useTranslation()
  // 'all' has the same label in both directions and needs no tooltip.
  const options = PROGRESS_PERIODS.map(period =>
    period === 'all'
      ? { value: period, label: t('dashboard.progress.periods.all') }
      : {
          value: period,
          label: t(`dashboard.progress.shortPeriods.${period}`),
          tooltip: t(`${TOOLTIPS[direction]}.${period}`),
        },
  )
  return (
    <SegmentedControl aria-label={label} options={options} value={value} onValueChange={onChange} />
  )
}
