import { clamp } from '@shared/utils/clamp'
import { innerEdge } from '../layout/vertical-layout'
import { type CanvasScene, drawEraRow, strokeLine, traceDot } from './draw-ruler'
import type { VisibleEvent } from './visible-events'

/** Repaints everything that lies under the markers. */
export function drawChronologyCanvas(
  canvas: HTMLCanvasElement,
  scene: CanvasScene,
  visible: readonly VisibleEvent[],
) {
  const context = canvas.getContext('2d')
  if (!context) return
  const ratio = window.devicePixelRatio || 1
  const [width, height] = [Math.floor(scene.scale.width * ratio), Math.floor(scene.height * ratio)]
  // Setting the size allocates a new backing store, even when it stays the same.
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
  context.resetTransform()
  context.clearRect(0, 0, width, height)
  context.scale(ratio, ratio)
  context.font = '11px ui-monospace, SFMono-Regular, Menlo, monospace'
  for (const event of visible) drawEvent(context, scene, event)
  for (const index of scene.scale.eraRows.keys()) drawEraRow(context, scene, index)
}

/** The event's range bar, its end dots and its stem to the axis. */
function drawEvent(
  context: CanvasRenderingContext2D,
  { scale, theme }: CanvasScene,
  { item, x, axisY, colors }: VisibleEvent,
) {
  const y = axisY + innerEdge(item) + (item.event.belowAxis ? -5 : 5)
  // At a deep zoom an end lies billions of px away, where a canvas loses precision.
  const onCanvas = (position: number) => clamp(position, -10, scale.width + 10)
  const [start, end] = [onCanvas(x - item.span / 2), onCanvas(x + item.span / 2)]
  const paint = colors.length > 1 ? gradientOf(context, colors, start - 4, end + 4) : colors[0]
  context.strokeStyle = context.fillStyle = paint ?? theme.muted

  strokeLine(context, [onCanvas(x), y], [onCanvas(x), axisY], 0.5)
  if (end > start) strokeLine(context, [start, y], [end, y], 2)
  for (const dotX of end > start ? [start, end] : [start]) {
    traceDot(context, dotX, y)
    context.fill()
  }
}

function gradientOf(
  context: CanvasRenderingContext2D,
  colors: readonly string[],
  from: number,
  to: number,
) {
  const gradient = context.createLinearGradient(from, 0, to, 0)
  for (const [index, color] of colors.entries())
    gradient.addColorStop(index / (colors.length - 1), color)
  return gradient
}
