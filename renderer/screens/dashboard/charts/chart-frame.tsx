/*
 * Holds what the dashboard's charts share: axis settings, a frame with a legend, and a tooltip. A
 * `ChartSeries` ties them together, since its key finds the value in a data row while its label
 * and colour appear in both legend and tooltip.
 */
import { inkOf } from '@pages/features/writing-stats/change-colors'
import { formatCompactNumber, formatCount } from '@pages/foundation/format/numbers'
import { FigureList, FigureRow, SeriesSwatch } from '@pages/foundation/kit/figure-list'
import type { ReactElement } from 'react'
import { ResponsiveContainer } from 'recharts'

/** One line or set of bars: the field of the data that it draws, and how it is shown. */
export type ChartSeries = { readonly key: string; readonly label: string; readonly color: string }

export const AXIS_STYLE = {
  tickLine: false,
  axisLine: false,
  tick: { fill: 'var(--muted-foreground)' },
}
/**
 * Words are whole numbers, so the axis gets no fractional ticks. `as const` keeps 'auto' a literal
 * type instead of widening it to string.
 */
export const WORDS_AXIS = {
  ...AXIS_STYLE,
  width: 'auto',
  allowDecimals: false,
  tickFormatter: formatCompactNumber,
} as const

type ChartFrameProps = {
  readonly label: string
  readonly height: number
  readonly legend: readonly ChartSeries[]
  /**
   * A single element, because ResponsiveContainer wraps exactly one chart.
   */
  readonly children: ReactElement
}

/** Gives a chart the width of its section, and its legend. */
export const ChartFrame = ({ label, height, legend, children }: ChartFrameProps) => (
  <figure aria-label={label} className="grid grid-cols-1 gap-2 text-xs [&_g]:outline-none">
    <ResponsiveContainer height={height}>{children}</ResponsiveContainer>
    <ul className="flex flex-wrap justify-center gap-2">
      {legend.map(({ key, label, color }) => (
        <li
          key={key}
          className="rounded-xs px-2 py-0.5"
          style={{ ...inkOf(color), background: `color-mix(in srgb, ${color} 20%, transparent)` }}
        >
          {label}
        </li>
      ))}
    </ul>
  </figure>
)

type ChartTooltipProps = {
  readonly title: string
  readonly series: readonly ChartSeries[]
  /** The hovered row of the chart's data. */
  readonly point: Readonly<Record<string, unknown>> | undefined
}

/**
 * Without a hovered row, `point` becomes an empty object, no series has a value, and nothing is
 * drawn.
 */
export function ChartTooltip({ title, series, point = {} }: ChartTooltipProps) {
  // Tests the type and not the truth of the value, so a 0 keeps its row while a null or a missing
  // field drops out. For { a: 0, b: null } only `a` is listed.
  const shown = series.filter(({ key }) => typeof point[key] === 'number')
  if (shown.length === 0) return null
  return (
    <div className="grid gap-1.5 rounded-lg bg-popover p-2.5 whitespace-nowrap shadow-md">
      <p className="font-semibold">{title}</p>
      <FigureList>
        {shown.map(({ key, label, color }) => (
          <FigureRow
            key={key}
            label={
              <>
                <SeriesSwatch color={color} />
                {label}
              </>
            }
          >
            {formatCount(Number(point[key]))}
          </FigureRow>
        ))}
      </FigureList>
    </div>
  )
}
