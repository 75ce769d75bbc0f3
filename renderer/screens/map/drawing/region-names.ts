import {
  type Box,
  boundsOf,
  boxesMeet,
  clampedTo,
  grown,
  middleOf,
  type Size,
} from '../geometry/points'
import type { MapEditorState, MapRegion } from '../state/map-state'
import { labelAnchorOf } from '../state/regions'
import { type Context, isolated } from './canvases'
import { markerBox, type PinMarker } from './draw-pins'
import { mapFont } from './fonts'
import type { Measurer } from './text-layout'

/** In screen pixels, as large as the names of pins. */
const LEAST_SIZE = 12

/** Between a name and others, in its own height. */
const GAP = 0.25

/** How far a name moves up or down until it covers no other, in its own height. */
const SHIFTS = [0, -0.6, 0.6, -1.2, 1.2, -1.8, 1.8, -2.4, 2.4]

type Scene = {
  readonly state: Pick<MapEditorState, 'canvas' | 'display' | 'layers'>
  readonly markers: readonly PinMarker[]
  /** The length of a screen pixel in map points. */
  readonly pixel: number
  readonly hoveredId?: string | null
}

/** The box around a region's name. Its height is the font size. */
export type RegionName = Box & { readonly region: MapRegion }

/**
 * Names stay readable at any zoom. They avoid the names of pins and of larger regions; one without room nearby keeps
 * its size on the map.
 */
export function placeRegionNames(
  measurer: Measurer,
  { state, markers, pixel, hoveredId }: Scene,
): RegionName[] {
  const { canvas, display, layers } = state
  if (!display.visibility.regions) return []
  const named = layers.regions.filter(
    ({ id, label, labelDisplay }) =>
      label && (labelDisplay === 'always' || (labelDisplay === 'hover' && id === hoveredId)),
  )
  const taken = markers.map(marker => markerBox(measurer, marker, pixel))
  return named
    .toSorted((a, b) => extentOf(b) - extentOf(a))
    .map(region => {
      const size = Math.max(region.labelFontSize, LEAST_SIZE * pixel)
      const place = SHIFTS.map(shift => nameBox(measurer, region, canvas, size, shift)).find(
        box => !taken.some(other => boxesMeet(grown(box, GAP * size), other)),
      )
      const box = place ?? nameBox(measurer, region, canvas, region.labelFontSize, 0)
      taken.push(box)
      return { ...box, region }
    })
}

function extentOf({ points }: MapRegion): number {
  const { width, height } = boundsOf(points)
  return width * height
}

/** Around the place that the writer gave the name, as far as the map reaches. */
function nameBox(
  measurer: Measurer,
  region: MapRegion,
  canvas: Size,
  height: number,
  shift: number,
): Box {
  measurer.font = mapFont(region.labelFontFamily, height)
  const { width } = measurer.measureText(region.label ?? '')
  const { x, y } = labelAnchorOf(region)
  const corner = { x: x - width / 2, y: y + (shift - 0.5) * height }
  const room = { width: canvas.width - width, height: canvas.height - height }
  return { ...clampedTo(corner, room), width, height }
}

export function drawRegionNames(context: Context, names: readonly RegionName[]): void {
  isolated(context, () => {
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.lineJoin = 'round'
    for (const { region, ...box } of names) {
      const { x, y } = middleOf(box)
      context.font = mapFont(region.labelFontFamily, box.height)
      context.lineWidth = (3.5 * box.height) / region.labelFontSize
      context.strokeStyle = region.labelStrokeColorHex
      context.fillStyle = region.labelColorHex
      context.strokeText(region.label ?? '', x, y)
      context.fillText(region.label ?? '', x, y)
    }
  })
}
