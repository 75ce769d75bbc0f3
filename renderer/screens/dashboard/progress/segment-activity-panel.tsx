import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { useProjectSegmentActivity } from '@pages/foundation/data/stats/writing-stats'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { PeriodPicker } from '../charts/period-picker'
import { segmentMetricAtom, segmentPeriodAtom } from '../dashboard-preferences'
import { DashboardSection, QueryContent } from '../dashboard-section'
import { SegmentActivityTable } from './segment-activity-table'
import { SegmentDistribution } from './segment-distribution'
import { rankSegments } from './segment-ranking'

export function SegmentActivityPanel({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const [period, setPeriod] = useAtom(segmentPeriodAtom)
  const [metric, setMetric] = useAtom(segmentMetricAtom)
  const query = useProjectSegmentActivity(projectId, period)
  const hintOf = useNamesakeHints()
  const metrics = (['wordsAdded', 'wordsRemoved'] as const).map(value => ({
    value,
    label: t(`dashboard.progress.shortMetrics.${value}`),
    tooltip: t(`dashboard.progress.${value}`),
  }))
  return (
    <DashboardSection
      title={t('dashboard.progress.bySegment')}
      isBusy={query.isFetching}
      actions={
        <>
          <SegmentedControl
            aria-label={t('dashboard.progress.distribution')}
            options={metrics}
            value={metric}
            onValueChange={setMetric}
          />
          <PeriodPicker
            label={t('dashboard.progress.segmentPeriod')}
            value={period}
            onChange={setPeriod}
          />
        </>
      }
    >
      <QueryContent
        query={query}
        failureText={t('dashboard.progress.segmentUnavailable')}
        skeletonClassName="h-40"
      >
        {activity => {
          if (activity.length === 0)
            return <p className="empty-state">{t('dashboard.progress.noSegmentActivity')}</p>
          const rows = rankSegments(activity, metric, t).map(row => ({
            ...row,
            name: nameWithHint(row.name, hintOf('segment', row.id)),
          }))
          return (
            <>
              <SegmentDistribution rows={rows} label={t(`dashboard.progress.${metric}`)} />
              <SegmentActivityTable rows={rows} />
            </>
          )
        }}
      </QueryContent>
    </DashboardSection>
  )
}
