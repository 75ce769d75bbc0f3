/*
 * Strokes one map path along its smoothed points, first the wider border and then the line over
 * it, both with the same dashes.
 */
import { smoothed } from '../geometry/curves'
import type { MapPath } from '../state/map-state'
import { type Context, isolated, pathThrough } from './canvases'

export function drawMapPath(context: Context, path: Omit<MapPath, 'id' | 'kind'>): void {
  const line = pathThrough(smoothed(path.points))
  const width = Math.max(0.5, path.width)
  const stroke = (color: string, lineWidth: number) => {
    context.strokeStyle = color
    context.lineWidth = lineWidth
    context.stroke(line)
  }
  isolated(context, () => {
    context.lineCap = 'round'
    context.lineJoin = 'round'
    if (path.lineStyle === 'dashed') {
      // round ends would close most of the gaps
      context.lineCap = 'butt'
      context.setLineDash([Math.max(3, 3.5 * width), Math.max(1, path.dashGap)])
    }
    if (path.borderWidth > 0) stroke(path.borderColorHex, width + 2 * path.borderWidth)
    stroke(path.colorHex, width)
  })
}
