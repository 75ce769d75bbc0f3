import { formatDay } from '@pages/foundation/format/dates'
import { formatCount } from '@pages/foundation/format/numbers'
import { FigureList, FigureRow } from '@pages/foundation/kit/figure-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { UseQueryResult } from '@tanstack/react-query'
import { DashboardSection, QueryContent } from '../dashboard-section'
import type { GoalForecast } from '../goal/goal-forecast'

const MOTIF_BARS = [6, 9, 5, 6, 13, 21, 27, 15, 7, 17]

const motif = (
  <svg aria-hidden="true" viewBox="0 0 104 32" className="h-5 stroke-border" strokeWidth={6}>
    <path d={MOTIF_BARS.map((height, at) => `M${at * 11 + 2} 32v${-height}`).join('')} />
  </svg>
)

type Props = { readonly forecast: GoalForecast; readonly history: UseQueryResult }

export function MomentumPanel({ forecast, history }: Props) {
  const { t } = useTranslation()
  return (
    <DashboardSection title={t('dashboard.summary.momentum')} actions={motif}>
      <QueryContent
        query={history}
        failureText={t('dashboard.progress.unavailable')}
        skeletonClassName="h-24"
      >
        {() => <MomentumFigures forecast={forecast} />}
      </QueryContent>
    </DashboardSection>
  )
}

function MomentumFigures({ forecast }: Pick<Props, 'forecast'>) {
  const { t } = useTranslation()
  const { deadlineDate } = forecast
  const perDay = t('dashboard.smartGraph.perDay')
  return (
    <FigureList>
      <FigureRow label={t('dashboard.summary.currentPace')}>
        <Amount value={forecast.averageWordsPerDay} unit={perDay} />
      </FigureRow>
      {forecast.hasGoal ? (
        <>
          <FigureRow label={t('dashboard.summary.neededPace')}>
            {deadlineDate && !forecast.deadlinePassed ? (
              <Amount value={forecast.requiredWordsPerDay} unit={perDay} />
            ) : (
              '—'
            )}
          </FigureRow>
          <FigureRow label={t('dashboard.goal.remainingWords')}>
            {formatCount(forecast.remainingWords)}
          </FigureRow>
          <FigureRow label={t('common.shared.deadline')}>
            {deadlineDate ? formatDay(deadlineDate, 'long') : '—'}
          </FigureRow>
        </>
      ) : (
        <>
          <FigureRow label={t('dashboard.smartGraph.thisWeek')}>
            <Amount
              value={forecast.wordsThisWeek}
              unit={t('common.words', { count: forecast.wordsThisWeek })}
            />
          </FigureRow>
          <FigureRow label={t('dashboard.smartGraph.daysWritingLabel')}>
            {formatCount(forecast.daysWriting)}
          </FigureRow>
        </>
      )}
    </FigureList>
  )
}

const Amount = ({ value, unit }: { readonly value: number; readonly unit: string }) => (
  <>
    {formatCount(value)} <span className="text-xs font-normal text-muted-foreground">{unit}</span>
  </>
)
