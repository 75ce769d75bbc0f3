import type { CurrentNames } from '@shared/content/entity-mentions'
import { hexWithAlpha } from '@themes/color/hex'
import { type Box, boundsOf, grown } from '../geometry/points'
import { REGION_DEFAULTS } from '../state/defaults'
import type { MapEditorState, MapRegion } from '../state/map-state'
import { type Context, isolated, pathThrough } from './canvases'

/** What the screen shows beyond an export: patterns, and fills that come and go. */
export type RegionFocus = { readonly hoveredId: string | null; readonly isLayerActive: boolean }

/** In line widths. */
const DASHES = { solid: [], dashed: [5, 3.5], dotted: [0, 2.5] }

type Layers = MapEditorState['layers']
type Names = CurrentNames['concept']

const labelled = new WeakMap<Layers, { readonly names: Names; readonly layers: Layers }>()

/**
 * A region is stored with its concept's name of that day, and shown with the one of today. What stays
 * the same keeps its identity, which tells the renderer what to redraw.
 */
export function withConceptNames(state: MapEditorState, names: Names): MapEditorState {
  const known = labelled.get(state.layers)
  const layers = known?.names === names ? known.layers : labelLayers(state.layers, names)
  labelled.set(state.layers, { names, layers })
  return layers === state.layers ? state : { ...state, layers }
}

function labelLayers(layers: Layers, names: Names): Layers {
  const regions = layers.regions.map(region => {
    const name = names[region.conceptId ?? 0]
    return name && name !== region.label ? { ...region, label: name } : region
  })
  return regions.every((region, at) => region === layers.regions[at])
    ? layers
    : { ...layers, regions }
}

/** Without its name, which `region-names.ts` draws. */
export function drawMapRegion(context: Context, region: MapRegion, focus?: RegionFocus): void {
  const isHovered = focus?.hoveredId === region.id
  const shows = {
    always: true,
    auto: isHovered || focus?.isLayerActive,
    hover: isHovered,
    never: false,
  }
  const outline = pathThrough(region.points, true)
  isolated(context, () => {
    if (shows[region.fillVisibility]) {
      fillRegion(context, outline, region, focus ? region.fillPattern : 'solid')
    }
    context.strokeStyle = region.strokeColorHex
    context.lineWidth = region.strokeWidth
    context.lineCap = 'round'
    context.lineJoin = 'round'
    context.setLineDash(DASHES[region.strokeLineStyle].map(dash => dash * region.strokeWidth))
    context.stroke(outline)
    context.setLineDash([])
  })
}

function fillRegion(
  context: Context,
  outline: Path2D,
  { colorHex, opacity = REGION_DEFAULTS.opacity, points }: MapRegion,
  pattern: MapRegion['fillPattern'],
): void {
  context.fillStyle = hexWithAlpha(colorHex, pattern === 'solid' ? opacity : 0.22 * opacity)!
  context.fill(outline)
  if (pattern === 'solid') return
  isolated(context, () => {
    const box = grown(boundsOf(points), 40)
    context.clip(outline)
    context.strokeStyle = hexWithAlpha(colorHex, opacity)!
    if (pattern === 'dots') strokeDots(context, box)
    else strokeLines(context, box, pattern === 'hatch' ? box.height : 0)
  })
}

/** Each row is one dotted line, which is far cheaper than a circle for each dot. */
function strokeDots(context: Context, { x, y, width, height }: Box): void {
  context.lineWidth = 4.8
  context.lineCap = 'round'
  context.setLineDash([0, 10])
  for (let row = y; row <= y + height; row += 10) {
    context.beginPath()
    context.moveTo(x, row)
    context.lineTo(x + width, row)
    context.stroke()
  }
}

function strokeLines(context: Context, { x, y, width, height }: Box, slant: number): void {
  context.lineWidth = 1.6
  context.beginPath()
  for (let start = x - slant; start <= x + width; start += 9) {
    context.moveTo(start, y + height)
    context.lineTo(start + slant, y)
  }
  context.stroke()
}
