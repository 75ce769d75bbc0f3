/*
 * Turns the stored JSON text back into a complete map state. The parser first decides whether the
 * text is readable at all; after that nothing is fatal, and each section is read on its own with
 * the blank map filling the gaps. Sections go through `fieldsOf`, so one that is missing or of the
 * wrong type reads like an empty object. Lists of elements are handed to the normalizers, which
 * drop single entries without losing the rest.
 */
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'
import { clampZoom, type MapView, UNPLACED_VIEW } from '../geometry/view'
import { defaultMapState } from './defaults'
import {
  type Coastline,
  type MapEditorState,
  type MapLayerVisibility,
  type TerrainStyle,
  VISIBLE_LAYERS,
} from './map-state'
import { normalizeMapPinStyles } from './pin-styles'
import { normalizeMapPath, normalizeMapStamp, normalizeMapTextLabel } from './read-elements'
import {
  fieldsOf,
  readBoolean,
  readColor,
  readFraction,
  readList,
  readNumber,
  readText,
} from './read-values'
import { normalizeMapRegion } from './regions'

type Stored = Record<string, unknown>

/** The browser makes no larger canvas. */
const LARGEST_CANVAS_SIDE = 16_384

/**
 * Missing text is a blank map. Text that is damaged or of another version gives `null`, never a blank
 * map: the autosave would write that over the drawing.
 */
export function parseMapEditorState(text: string | null | undefined): MapEditorState | null {
  const blank = defaultMapState()
  if (!text) return blank
  const stored = parseJson(text)
  // Must come before any field is read: past this point damaged fields turn silently into
  // defaults, so a map of another version would look like a valid but emptier one.
  if (!isRecord(stored) || stored.version !== 1) return null
  const canvas = fieldsOf(stored.canvas)
  const isSubtracting = fieldsOf(stored.tooling).terrainBrushMode === 'subtract'
  // The order of the fields follows the blank map, so that an untouched map is written back as the
  // same text. A mesh seed of 0 counts as missing, and the spacing is fixed whatever was stored.
  return {
    version: 1,
    canvas: {
      width: readSide(canvas.width) ?? blank.canvas.width,
      height: readSide(canvas.height) ?? blank.canvas.height,
      background: readColor(canvas.background) ?? blank.canvas.background,
    },
    view: readView(fieldsOf(stored.view)),
    layers: readLayers(fieldsOf(stored.layers)),
    mesh: { seed: readNumber(fieldsOf(stored.mesh).seed) || blank.mesh.seed, spacing: 18 },
    style: readStyle(fieldsOf(stored.style), blank.style),
    tooling: { terrainBrushMode: isSubtracting ? 'subtract' : 'add' },
    display: readDisplay(fieldsOf(stored.display)),
  }
}

/**
 * Gives undefined for sides that come to 0, so the caller falls back to the blank map's side. For
 * example, 20000 becomes 16384, while -5 is clamped to 0 and 0.4 is rounded to 0, and both are
 * refused.
 */
const readSide = (value: unknown) =>
  Math.round(readNumber(value, 0, LARGEST_CANVAS_SIDE) ?? 0) || undefined

function readView(stored: Stored): MapView {
  const zoom = readNumber(stored.zoom) ?? 1
  // A zoom outside the allowed range discards the whole view instead of being clamped, since the
  // stored pan belongs to that zoom.
  if (zoom !== clampZoom(zoom)) return UNPLACED_VIEW
  // The defaults apply because `readNumber` gives undefined for a missing pan.
  const [panX = 0, panY = 0] = [readNumber(stored.panX), readNumber(stored.panY)]
  return { zoom, panX, panY, isChosen: readBoolean(stored.isChosen) }
}

/**
 * Strokes are kept exactly as stored if they have a list of points, and region paint if it is an
 * object. Land images are only checked for being text, not for being images.
 */
const readLayers = (stored: Stored): MapEditorState['layers'] => ({
  terrain: readList(stored.terrain, stroke =>
    Array.isArray(fieldsOf(stroke).points) ? stroke : null,
  ),
  regionPaint: fieldsOf(stored.regionPaint),
  landMask: readText(stored.landMask) ?? null,
  landColorMap: readText(stored.landColorMap) ?? null,
  icons: readList(stored.icons, normalizeMapStamp),
  text: readList(stored.text, normalizeMapTextLabel),
  regions: readList(stored.regions, normalizeMapRegion),
  paths: readList(stored.paths, normalizeMapPath),
})

/**
 * Uses `??` so that a stored 0 or false survives; `||` would turn a switched-off effect back on.
 * The palette is not read at all, as there is only one.
 */
const readStyle = (stored: Stored, blank: TerrainStyle): TerrainStyle => ({
  palette: blank.palette,
  noiseOverlay: readBoolean(stored.noiseOverlay) ?? blank.noiseOverlay,
  noiseStrength: readFraction(stored.noiseStrength) ?? blank.noiseStrength,
  noisyEdgeStrength: readFraction(stored.noisyEdgeStrength) ?? blank.noisyEdgeStrength,
  terrainBlurPx: readNumber(stored.terrainBlurPx, 0) ?? blank.terrainBlurPx,
  biomeDistortion: readFraction(stored.biomeDistortion) ?? blank.biomeDistortion,
  terrainBorderColor: readColor(stored.terrainBorderColor) ?? blank.terrainBorderColor,
  terrainBorderWidth: readNumber(stored.terrainBorderWidth, 0, 12) ?? blank.terrainBorderWidth,
  terrainBorderDetachment:
    readFraction(stored.terrainBorderDetachment) ?? blank.terrainBorderDetachment,
  terrainEdgeRoundness: readFraction(stored.terrainEdgeRoundness) ?? blank.terrainEdgeRoundness,
  terrainRoughness: readFraction(stored.terrainRoughness) ?? blank.terrainRoughness,
  coastline: readCoastline(fieldsOf(stored.coastline), blank.coastline),
})

/**
 * Here `||` is deliberate in its effect: 0 rings or 0 spacing means unset and gives the default.
 * Clamping comes before rounding, and as both limits are whole numbers the count stays within 1 to
 * 6. The outer `!` relies on the defaults being finite numbers.
 */
const readCoastline = (stored: Stored, blank: Coastline): Coastline => ({
  mode: stored.mode === 'lines' ? 'lines' : 'bands',
  ringCount: Math.round(readNumber(readNumber(stored.ringCount) || blank.ringCount, 1, 6)!),
  ringSpacing: readNumber(readNumber(stored.ringSpacing) || blank.ringSpacing, 1, 12)!,
  ringOpacity: readFraction(stored.ringOpacity) ?? blank.ringOpacity,
  color: readColor(stored.color) ?? blank.color,
  roughnessInfluence: readFraction(stored.roughnessInfluence) ?? blank.roughnessInfluence,
})

/**
 * Only an explicit false hides a layer or puts regions below the sprites, so maps that lack these
 * fields show everything. Concepts are read as legacy records, notes are not.
 */
const readDisplay = (stored: Stored): MapEditorState['display'] => ({
  visibility: Object.fromEntries(
    VISIBLE_LAYERS.map(layer => [layer, fieldsOf(stored.visibility)[layer] !== false]),
  ) as MapLayerVisibility,
  regionsAboveSprites: stored.regionsAboveSprites !== false,
  concepts: normalizeMapPinStyles(stored.concepts, true),
  notes: normalizeMapPinStyles(stored.notes),
})
