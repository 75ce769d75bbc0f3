/*
 * Renders the whole map, or the surroundings of one region, into a PNG. Land, sprites, fonts and
 * pin icons are loaded first, because the drawing that follows does not wait for them. A transform
 * then moves the chosen area to the origin and scales it, the names of regions and the pins go on
 * top of the map, and the finished bitmap is handed to `encodePng`.
 */
import { type Box, boundsOf, boxOf, clampedTo, grown, type Size } from '../geometry/points'
import type { Land } from '../land/land'
import { LandPicture } from '../land/land-picture'
import type { MapEditorState, MapRegion } from '../state/map-state'
import { createContext } from './canvases'
import { drawMap } from './draw-map'
import { drawPinMarker, type PinMarker } from './draw-pins'
import { encodePng } from './encode-png'
import { loadMapFonts } from './fonts'
import { loadPinIconImage } from './pin-icons'
import { drawRegionNames, placeRegionNames } from './region-names'
import { SpritePictures } from './sprite-pictures'

const SNAPSHOT_PADDING = 10
/** Pins and the names of regions are exported as large as they are on a screen that shows the whole map. */
const SCREEN_SIZE = 1000

type ExportOptions = {
  readonly state: MapEditorState
  readonly baseImage: HTMLImageElement | undefined
  readonly land: Land | undefined
  readonly markers?: readonly PinMarker[]
  /** Makes a snapshot of this region's surroundings: land, stamps and text alone. */
  readonly region?: MapRegion
  /** Output pixels for each map pixel, as far as `maxDimension` allows. */
  readonly scale: number
  readonly maxDimension: number
}

/** Returns a PNG data URL. */
export async function renderMapExport(options: ExportOptions): Promise<string> {
  const { region, baseImage, land, markers = [] } = options
  const state = region ? snapshotState(options.state) : options.state
  const area = region ? regionSnapshotBounds(region, state.canvas) : boxOf(state.canvas)
  const sprites = new SpritePictures()
  const picture = new LandPicture(state.canvas)
  await Promise.all([
    land && picture.update(land, state.style),
    sprites.load(state.layers.icons.map(({ iconId }) => iconId)),
    loadMapFonts(state),
    ...markers.map(({ icon }) => loadPinIconImage(icon)),
  ])

  // The limit applies to the longer side: a map of 4000 by 3000 at scale 2 would be 8000 wide, so
  // a limit of 6000 lowers the scale to 1.5 and gives 6000 by 4500.
  const scale = Math.min(options.scale, options.maxDimension / Math.max(area.width, area.height))
  const pixels = (length: number) => Math.max(1, Math.round(length * scale))
  const size = { width: pixels(area.width), height: pixels(area.height) }
  const context = createContext(size, true)
  context.setTransform(scale, 0, 0, scale, -area.x * scale, -area.y * scale)
  drawMap(context, { state, baseImage, land: picture.canvas, sprites, area })
  // In map points and independent of the output scale: 4 for an area 4000 wide, and 1 for those up
  // to 1000.
  const pixel = Math.max(1, Math.max(area.width, area.height) / SCREEN_SIZE)
  drawRegionNames(context, placeRegionNames(context, { state, markers, pixel }))
  for (const marker of markers) drawPinMarker(context, marker, pixel)
  // Has to come last, as it takes the contents away from the canvas.
  return encodePng(context.canvas.transferToImageBitmap())
}

/**
 * Hiding the regions removes their names as well, since `placeRegionNames` then returns an empty
 * list.
 */
const snapshotState = (state: MapEditorState): MapEditorState => ({
  ...state,
  layers: { ...state.layers, paths: [] },
  display: {
    ...state.display,
    visibility: { landmass: true, sprites: true, text: true, regions: false, concepts: false },
  },
})

function regionSnapshotBounds({ points }: Pick<MapRegion, 'points'>, canvas: Size): Box {
  // Both corners are clamped, so padding beyond the map is cut off: a region that starts at x 4
  // gives 0, not -6. The minimum of 1 below keeps the scale finite for an area without extent.
  const padded = grown(boundsOf(points), SNAPSHOT_PADDING)
  const start = clampedTo(padded, canvas)
  const end = clampedTo({ x: padded.x + padded.width, y: padded.y + padded.height }, canvas)
  return { ...start, width: Math.max(1, end.x - start.x), height: Math.max(1, end.y - start.y) }
}
