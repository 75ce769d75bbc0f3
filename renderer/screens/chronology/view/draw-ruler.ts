import type { Calendar } from '@shared/calendar/calendar'
import { eraYearBounds } from '@shared/calendar/eras'
import { clamp } from '@shared/utils/clamp'
import { eraRowContains, eraRowRenderPosition } from '../layout/era-rows'
import type { TimelineScale } from '../layout/timeline-scale'
import { buildTimelineTicks, formatTickYear, type TimelineTick } from '../layout/timeline-ticks'

export type CanvasScene = {
  readonly scale: TimelineScale
  readonly calendar: Calendar
  readonly height: number
  readonly axisY: number
  readonly theme: Readonly<Record<'border' | 'muted' | 'background', string>>
}

type Context = CanvasRenderingContext2D
type Point = readonly [x: number, y: number]

/** The least distances in px between two labels. */
const LABEL_GAPS = { boundary: 44, year: 80, month: 56, day: 56 }

export function strokeLine(context: Context, from: Point, to: Point, width: number, alpha = 1) {
  context.lineWidth = width
  context.globalAlpha = alpha
  context.beginPath()
  context.moveTo(...from)
  context.lineTo(...to)
  context.stroke()
  context.globalAlpha = 1
}

/** The lines of events may run behind it. */
function drawLabel(
  context: Context,
  { background }: CanvasScene['theme'],
  text: string,
  at: Point,
) {
  context.save()
  context.strokeStyle = background
  context.lineWidth = 4
  context.lineJoin = 'round'
  context.strokeText(text, ...at)
  context.restore()
  context.fillText(text, ...at)
}

export function traceDot(context: Context, x: number, y: number) {
  context.beginPath()
  context.arc(x, y, 4, 0, 2 * Math.PI)
}

/** One era row: its boundary, its stretch of the axis, and its ticks with their labels. */
export function drawEraRow(context: Context, scene: CanvasScene, index: number) {
  const { scale, axisY, theme } = scene
  const { era, start, renderStart, renderEnd } = scale.eraRows[index]!
  const startX = scale.screenX(renderStart, index)
  const left = clamp(startX, 0, scale.width)
  const right = clamp(scale.screenX(renderEnd, index), 0, scale.width)
  if (right <= left) return

  drawTicks(context, scene, index, left, right)
  context.strokeStyle = era?.color || theme.border
  const beginsHere = index > 0 || eraYearBounds(era, scene.calendar).start === start
  if (era && beginsHere && startX === left) {
    context.setLineDash([4, 4])
    strokeLine(context, [startX, 0], [startX, scene.height], 1, 0.35)
    context.setLineDash([])
  }
  context.strokeStyle = era?.color || theme.muted
  strokeLine(context, [left, axisY + 0.5], [right, axisY + 0.5], 1.5, era?.color ? 1 : 0.75)
  context.fillStyle = theme.background
  context.lineWidth = 2
  for (const x of [left, right]) {
    traceDot(context, x, axisY + 0.5)
    context.fill()
    context.stroke()
  }
}

function drawTicks(
  context: Context,
  scene: CanvasScene,
  index: number,
  left: number,
  right: number,
) {
  const { scale, calendar, axisY, theme } = scene
  const row = scale.eraRows[index]!
  const xOf = (value: number) => scale.screenX(eraRowRenderPosition(row, value), index)
  context.strokeStyle = context.fillStyle = theme.muted
  const boundaries = drawBoundaryLabels(context, scene, index)

  const stretch = {
    start: scale.valueAt(left, index),
    end: scale.valueAt(right, index),
    era: row.era,
  }
  const ticks = buildTimelineTicks(stretch, scale.pixelsPerYear, calendar).filter(tick =>
    eraRowContains(row, tick.value),
  )
  const xsOf = (unit: TimelineTick['unit']) =>
    ticks.filter(tick => tick.unit === unit).map(tick => xOf(tick.value))
  const years = [...boundaries, ...xsOf('year')]
  /** Those that a label makes room for: days say nothing without their month. */
  const stronger = { year: boundaries, month: years, day: [...years, ...xsOf('month')] }
  const lastLabel = { year: -Infinity, month: -Infinity, day: -Infinity }
  context.textAlign = 'center'
  for (const { value, label, unit } of ticks) {
    const x = xOf(value)
    const lineX = Math.round(x) + 0.5
    if (unit === 'year') strokeLine(context, [lineX, axisY - 10], [lineX, axisY + 10], 1, 0.45)
    else strokeLine(context, [lineX, axisY - 6], [lineX, axisY + 7], 1, 0.28)
    const isCovered = stronger[unit].some(other => Math.abs(x - other) < LABEL_GAPS.boundary)
    if (isCovered || x - lastLabel[unit] < LABEL_GAPS[unit]) continue
    drawLabel(context, theme, label, [x, axisY + 25])
    lastLabel[unit] = x
  }
}

/** The row's first and last year, as far as there is room. Returns where they stand. */
function drawBoundaryLabels(
  context: Context,
  { scale, calendar, axisY, theme }: CanvasScene,
  index: number,
) {
  const row = scale.eraRows[index]!
  const isLast = index === scale.eraRows.length - 1
  const labelAt = (year: number, align: CanvasTextAlign) => ({
    x: scale.screenX(eraRowRenderPosition(row, year), index),
    text: formatTickYear(year, 1, row.era, calendar),
    align,
  })
  const start = labelAt(row.start, index === 0 ? 'center' : 'left')
  const end = labelAt(row.valueEnd - 1, isLast ? 'center' : 'right')
  const room = (row.valueEnd - row.start) * scale.pixelsPerYear
  const widthOf = ({ text }: typeof start) => context.measureText(text).width
  const labels =
    end.x - start.x > widthOf(start) + widthOf(end) + 8
      ? [start, end]
      : isLast || index === 0 || room > widthOf(start)
        ? [start]
        : []
  for (const { x, text, align } of labels) {
    context.textAlign = align
    if (x >= -40 && x <= scale.width + 40) drawLabel(context, theme, text, [x, axisY + 39])
  }
  return labels.map(label => label.x)
}
