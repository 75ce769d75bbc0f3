import { ADDED_COLOR, REMOVED_COLOR } from '@pages/features/writing-stats/change-colors'
import type { ProjectProgress } from '@pages/foundation/data/stats/writing-stats'
import { formatDay } from '@pages/foundation/format/dates'
import { useTranslation } from '@pages/foundation/texts/translate'
import { memo } from 'react'
import { Bar, BarChart, CartesianGrid, Tooltip, XAxis, YAxis } from 'recharts'
import { AXIS_STYLE, ChartFrame, ChartTooltip, WORDS_AXIS } from '../charts/chart-frame'
import { bucketProgressDays } from './progress-summary'

export const ActivityChart = memo(function ActivityChart({
  progress,
}: {
  readonly progress: ProjectProgress
}) {
  const { t } = useTranslation()
  const { isMonthly, buckets } = bucketProgressDays(progress)
  const series = [
    { key: 'wordsAdded', label: t('dashboard.progress.wordsAdded'), color: ADDED_COLOR },
    { key: 'wordsRemoved', label: t('dashboard.progress.wordsRemoved'), color: REMOVED_COLOR },
  ]
  return (
    <>
      {isMonthly && (
        <p className="text-xs text-muted-foreground">{t('dashboard.progress.monthlyTotals')}</p>
      )}
      <ChartFrame label={t('dashboard.progress.activityChart')} height={224} legend={series}>
        <BarChart data={buckets} margin={{ top: 8, right: 4 }} barGap={1}>
          <CartesianGrid vertical={false} stroke="var(--border)" strokeOpacity={0.5} />
          <XAxis
            {...AXIS_STYLE}
            dataKey="date"
            minTickGap={28}
            tickFormatter={date => formatDay(date, isMonthly ? 'monthOfShortYear' : 'dayOfMonth')}
          />
          <YAxis {...WORDS_AXIS} />
          <Tooltip
            isAnimationActive={false}
            cursor={{ fill: 'var(--muted)' }}
            content={({ payload: [entry] }) =>
              entry && (
                <ChartTooltip
                  title={formatDay(entry.payload.date, isMonthly ? 'monthOfYear' : 'medium')}
                  series={series}
                  point={entry.payload}
                />
              )
            }
          />
          {series.map(({ key, color }) => (
            <Bar
              key={key}
              dataKey={key}
              fill={color}
              radius={[2, 2, 0, 0]}
              isAnimationActive={false}
            />
          ))}
        </BarChart>
      </ChartFrame>
    </>
  )
})
