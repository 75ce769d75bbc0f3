import { clamp } from '@shared/utils/clamp'
import { zoomIdentity } from 'd3-zoom'
import { type Box, centerOf, type Size, sizeOf } from './box'

type Fit = { readonly margin: Size; readonly minScale: number }

/** Centres a drawing in a view, never enlarged. `margin` is the room left free on both sides together. */
export function fitTransform(bounds: Box, view: Size, { margin, minScale }: Fit) {
  const size = sizeOf(bounds)
  const scaleFor = (side: keyof Size) =>
    Math.max(1, view[side] - margin[side]) / Math.max(1, size[side])
  const scale = clamp(Math.min(scaleFor('width'), scaleFor('height')), minScale, 1)
  const { x, y } = centerOf(bounds)
  return zoomIdentity
    .translate(view.width / 2 - x * scale, view.height / 2 - y * scale)
    .scale(scale)
}
