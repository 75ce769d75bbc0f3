/*
 * Draws the forecast as up to three lines over day offsets, which become dates only in the axis
 * and tooltip labels. `shownSeries` decides which lines have data, and its list feeds both the
 * legend and the tooltip. A window and the all-time view use different vertical scales, so the
 * goal line, the curve and the axis range all depend on whether `window` is null.
 */
import { formatDay } from '@pages/foundation/format/dates'
import { formatCompactNumber, formatCount } from '@pages/foundation/format/numbers'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { shiftDateKey } from '@shared/stats/date-key'
import { memo, useId } from 'react'
import { Area, ComposedChart, Line, ReferenceLine, Tooltip, XAxis, YAxis } from 'recharts'
import {
  AXIS_STYLE,
  ChartFrame,
  type ChartSeries,
  ChartTooltip,
  WORDS_AXIS,
} from '../charts/chart-frame'
import type { GoalForecast } from '../goal/goal-forecast'

const COLORS = {
  actual: 'var(--colour-3)',
  target: 'var(--colour-2)',
  projected: 'var(--colour-1)',
}
/**
 * Spread first into each line, so later props such as `dot` override it. `connectNulls` bridges
 * the days without writing, whose `actual` is null.
 */
const LINE = { connectNulls: true, dot: false, strokeWidth: 1.5, isAnimationActive: false }
const TODAY_DOT = { r: 5, fill: COLORS.actual, stroke: 'var(--background)', strokeWidth: 2 }
const MUTED = 'var(--muted-foreground)'

type Props = { readonly forecast: GoalForecast }

/** Words so far, the line that meets the deadline, and the line at the writer's own pace. */
export const SmartPaceChart = memo(function SmartPaceChart({ forecast }: Props) {
  const { t } = useTranslation()
  // An SVG id is shared by the whole page, so each chart needs its own gradient id.
  const gradientId = useId()
  const { window, series: points, deadlineDay, today } = forecast
  const series = shownSeries(forecast, t)
  // Only a window can end up here, with no words today, no target and no projection; the all-time
  // series always has a projection.
  if (series.length === 0) return null
  // A day and month alone would become ambiguous about a year away, so distant offsets use another
  // format.
  const dateAt = (day: number) =>
    formatDay(shiftDateKey(today, day), Math.abs(day) > 300 ? 'medium' : 'dayOfMonth')
  const titleAt = (day: number) => {
    // Today is tested first, so a deadline that falls today is titled as today.
    if (day === 0) return t('common.shared.today')
    return day === deadlineDay ? t('common.shared.deadline') : dateAt(day)
  }
  const todayTotal =
    window && t('dashboard.smartGraph.writtenTodayTotal', { words: formatCount(window.todayWords) })
  // Only the legend shows the day's total; the tooltip keeps the plain label, since it prints the
  // value beside it.
  const legend = series.map(each =>
    each.key === 'actual' && todayTotal ? { ...each, label: todayTotal } : each,
  )
  // Monotone smoothing does not overshoot its points, so a running total shows no false peaks or
  // dips.
  const curve = window ? 'linear' : 'monotone'
  // an area needs two days to be seen
  const isFirstDay = points.filter(({ actual }) => actual !== null).length === 1
  // In a window `actual` exists for today at most, so it is drawn as a lone dot instead of an
  // area.
  return (
    <ChartFrame
      label={t(`dashboard.smartGraph.${window ? 'windowChart' : 'title'}`)}
      height={256}
      legend={legend}
    >
      <ComposedChart data={points} margin={{ top: 24, right: 8 }}>
        <linearGradient id={gradientId} x2={0} y2={1}>
          <stop stopColor={COLORS.actual} stopOpacity={0.9} />
          <stop offset={1} stopColor={COLORS.actual} stopOpacity={0} />
        </linearGradient>
        <XAxis
          {...AXIS_STYLE}
          dataKey="day"
          type="number"
          domain={['dataMin', 'dataMax']}
          allowDecimals={false}
          tickFormatter={dateAt}
        />
        <YAxis {...WORDS_AXIS} domain={wordRange(forecast)} />
        {window ? (
          <Line {...LINE} dataKey="actual" stroke={COLORS.actual} dot={TODAY_DOT} />
        ) : (
          <Area
            {...LINE}
            type={curve}
            dataKey="actual"
            stroke={COLORS.actual}
            dot={isFirstDay && TODAY_DOT}
            fill={`url("#${gradientId}")`}
          />
        )}
        <Line {...LINE} type={curve} dataKey="target" stroke={COLORS.target} />
        <Line
          {...LINE}
          type={curve}
          dataKey="projected"
          stroke={COLORS.projected}
          strokeDasharray="6 5"
        />
        <PaceMarkers forecast={forecast} />
        <Tooltip
          isAnimationActive={false}
          cursor={{ stroke: MUTED, strokeDasharray: '3 3' }}
          content={({ payload: [entry] }) =>
            entry && (
              <ChartTooltip
                title={titleAt(entry.payload.day)}
                series={series}
                point={entry.payload}
              />
            )
          }
        />
      </ComposedChart>
    </ChartFrame>
  )
})

/**
 * The goal line is left out of a window, whose scale starts at today's first word rather than at
 * the whole book. The deadline is marked only if the series reaches it: one 10 days ahead is
 * missing from a 7-day window, which ends at day 6.
 */
function PaceMarkers({ forecast: { window, targetWords, deadlineDay, series } }: Props) {
  const { t } = useTranslation()
  return (
    <>
      {!window && targetWords !== null && (
        <ReferenceLine
          y={targetWords}
          stroke={COLORS.target}
          strokeOpacity={0.7}
          strokeDasharray="1 4"
          label={{
            value: `${t('dashboard.goal.wordGoal')} · ${formatCompactNumber(targetWords)}`,
            position: 'insideBottomLeft',
            fill: MUTED,
          }}
        />
      )}
      <ReferenceLine
        x={0}
        stroke="var(--border)"
        label={{ value: t('common.shared.today'), position: 'top', offset: 9, fill: MUTED }}
      />
      {deadlineDay !== null && deadlineDay <= series.at(-1)!.day && (
        <ReferenceLine
          x={deadlineDay}
          stroke={COLORS.projected}
          strokeOpacity={0.45}
          label={{ value: t('common.shared.deadline'), position: 'insideTopRight', fill: MUTED }}
        />
      )}
    </>
  )
}

function shownSeries({ series, window, hasGoal }: GoalForecast, t: Translate): ChartSeries[] {
  const labels = {
    actual: t(`dashboard.smartGraph.${window ? 'writtenToday' : 'writtenSoFar'}`),
    target: t('dashboard.smartGraph.onTimePace'),
    projected: t(`dashboard.smartGraph.${hasGoal ? 'currentPace' : 'keepGoing'}`),
  }
  // The order here is the order in the legend. A line is dropped only if all its points are null,
  // so one made of zeros stays.
  return (['actual', 'target', 'projected'] as const)
    .filter(key => series.some(point => point[key] !== null))
    .map(key => ({ key, label: labels[key], color: COLORS[key] }))
}

function wordRange({ series, window, targetWords }: GoalForecast): [number, number] {
  const values = series.flatMap(({ actual, target, projected }) => [
    actual ?? 0,
    target ?? 0,
    projected ?? 0,
  ])
  // The goal takes part only in the all-time view, where its reference line must fit on the axis.
  const largest = Math.max(window ? 0 : (targetWords ?? 0), ...values)
  // The axis goes below zero only when today's words are negative. The top gets 8 percent of
  // headroom, so 17,330 gives 18,717, and is at least 10, so that an empty chart still has a
  // scale.
  return [Math.min(0, window?.todayWords ?? 0), Math.max(10, Math.ceil(largest * 1.08))]
}
