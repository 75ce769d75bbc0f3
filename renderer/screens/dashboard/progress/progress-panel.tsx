import {
  type ProjectProgress,
  useProjectProgress,
} from '@pages/foundation/data/stats/writing-stats'
import { formatDay } from '@pages/foundation/format/dates'
import { formatCount } from '@pages/foundation/format/numbers'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtom } from 'jotai'
import { PeriodPicker } from '../charts/period-picker'
import { progressPeriodAtom } from '../dashboard-preferences'
import { DashboardSection, QueryContent } from '../dashboard-section'
import { ActivityChart } from './activity-chart'
import { summarizeProgress } from './progress-summary'

const FIGURES = [
  'wordsAdded',
  'wordsRemoved',
  'netWords',
  'dailyAverage',
  'activeDays',
  'segmentsTouched',
  'conceptsCreated',
  'bestDay',
] as const

export function ProgressPanel({ projectId }: { readonly projectId: number }) {
  const { t } = useTranslation()
  const [period, setPeriod] = useAtom(progressPeriodAtom)
  const query = useProjectProgress(projectId, period)
  return (
    <DashboardSection
      title={t('common.shared.writingActivity')}
      isBusy={query.isFetching}
      actions={
        <PeriodPicker label={t('dashboard.progress.period')} value={period} onChange={setPeriod} />
      }
    >
      <QueryContent
        query={query}
        failureText={t('dashboard.progress.unavailable')}
        skeletonClassName="h-64"
      >
        {progress => (
          <>
            <p className="-mt-3 text-muted-foreground">
              {formatDay(progress.startDate)} – {formatDay(progress.endDate)}
            </p>
            <ProgressFigures progress={progress} />
            <ActivityChart progress={progress} />
          </>
        )}
      </QueryContent>
    </DashboardSection>
  )
}

function ProgressFigures({ progress }: { readonly progress: ProjectProgress }) {
  const { t } = useTranslation()
  const { bestDay, ...summary } = summarizeProgress(progress)
  const values = { ...progress, ...summary, bestDay: bestDay?.wordsAdded ?? 0 }
  return (
    <dl className="grid grid-cols-2 gap-4 @xl:grid-cols-4">
      {FIGURES.map(figure => (
        <div key={figure}>
          <dt className="text-xs text-muted-foreground">{t(`dashboard.progress.${figure}`)}</dt>
          <dd className="text-lg font-semibold tabular-nums">{formatCount(values[figure])}</dd>
          {figure === 'bestDay' && bestDay && (
            <dd className="text-xs text-muted-foreground">{formatDay(bestDay.date)}</dd>
          )}
        </div>
      ))}
    </dl>
  )
}
