import { area, curveMonotoneX } from 'd3-shape'
import { memo, useId } from 'react'
import type { GraphPoint } from './timeline-scale'

const areaPath = area<GraphPoint>()
  .x(({ x }) => x)
  .y0(100)
  .y1(({ y }) => y)
  .curve(curveMonotoneX)
const linePath = areaPath.lineY1()

export const WordCountGraph = memo(function WordCountGraph({
  points,
}: {
  readonly points: readonly GraphPoint[]
}) {
  const gradientId = useId()
  return (
    <svg
      viewBox="0 0 100 100"
      preserveAspectRatio="none"
      className="history-graph"
      aria-hidden="true"
    >
      <path d="M0 0H100M0 100H100" stroke="var(--border)" />
      <path d="M0 50H100" stroke="var(--border)" strokeDasharray="3 4" />
      {points.length > 1 && (
        <>
          <linearGradient id={gradientId} x2="0" y2="1">
            <stop stopColor="var(--primary)" stopOpacity={0.34} />
            <stop offset="1" stopColor="var(--primary)" stopOpacity={0.04} />
          </linearGradient>
          <path d={areaPath(points) ?? ''} fill={`url(#${gradientId})`} />
          <path d={linePath(points) ?? ''} stroke="var(--primary)" strokeLinecap="round" />
        </>
      )}
    </svg>
  )
})
