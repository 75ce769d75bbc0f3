/*
 * Declares the shape that parsing, editing and storing a map share. The option lists are runtime
 * arrays as well as types: the readers check stored values against the same arrays from which the
 * unions are derived, so a new option is added in one place. The types carry no numeric limits;
 * those are applied by the readers when a record is read or patched.
 */
import type { SpriteTints } from '@pages/features/maps/sprites/sprite-definition'
import type { Frame, Point, Size } from '../geometry/points'
import type { MapView } from '../geometry/view'

// The stored form of a map, version 1. Positions are map pixels, angles radians. Records are replaced
// and never changed, so identity tells what an edit touched.

export type MapStamp = Frame & {
  readonly id: string
  readonly iconId: string
  readonly scale: number
  /**
   * Absent when nothing was stored; the reader does not fill in 1 as it does for a label.
   */
  readonly opacity?: number
  readonly tintHexes?: SpriteTints
}

export type MapTextLabel = Frame &
  Readonly<{
    id: string
    text: string
    /**
     * Held to 0.05 to 20 on reading, so a stored 0 cannot make the label vanish.
     */
    scale: number
    opacity: number
    fontFamily: string
    /**
     * From 6 to 240. A label whose size cannot be read is dropped as a whole.
     */
    fontSize: number
    colorHex: string
    strokeColorHex: string
    strokeWidth: number
    letterSpacing: number
    textTransform: 'none' | 'uppercase'
    align: 'left' | 'center' | 'right'
    /** In the label's own frame. */
    curve: readonly Point[]
  }>

/**
 * Removing or renaming an entry in these lists makes stored records that use it fall back to the
 * reader's default.
 */
export const FILL_PATTERNS = ['solid', 'hatch', 'dots', 'lines'] as const
export const FILL_VISIBILITIES = ['always', 'auto', 'hover', 'never'] as const
export const OUTLINE_STYLES = ['solid', 'dashed', 'dotted'] as const
export const LABEL_DISPLAYS = ['always', 'hover', 'never'] as const

export type MapRegion = Readonly<{
  id: string
  points: readonly Point[]
  /**
   * Six digits without alpha; the reader moves any alpha into `opacity`.
   */
  colorHex: string
  opacity?: number
  fillPattern: (typeof FILL_PATTERNS)[number]
  fillVisibility: (typeof FILL_VISIBILITIES)[number]
  strokeColorHex: string
  strokeLineStyle: (typeof OUTLINE_STYLES)[number]
  strokeWidth: number
  /**
   * Absent for a region without a concept; 0 is read as absent.
   */
  conceptId?: number
  label?: string
  /**
   * Kept only together with `labelY`. Without the pair, the label goes to the centroid of the
   * polygon.
   */
  labelX?: number
  labelY?: number
  labelDisplay: (typeof LABEL_DISPLAYS)[number]
  labelFontFamily: string
  labelFontSize: number
  labelColorHex: string
  labelStrokeColorHex: string
  /**
   * Null means that no highlight colour is set, and the key itself stays.
   */
  labelHighlightColorHex: string | null
}>

export type RoadStyle = Readonly<{
  colorHex: string
  borderColorHex: string
  borderWidth: number
  lineStyle: 'dashed' | 'solid'
  dashGap: number
}>

export type MapPath = RoadStyle &
  Readonly<{ id: string; kind: string; width: number; points: readonly Point[] }>

export const PIN_STYLES = ['type-icon', 'solid-pill', 'icon-only'] as const

/**
 * Holds overrides only: an absent field means the default look applies.
 */
export type MapPinStyle = Readonly<{
  colorHex?: string
  textColorHex?: string
  borderColorHex?: string
  borderWidth?: number
  borderRadius?: number
  style?: (typeof PIN_STYLES)[number]
  /**
   * Read only from concept records, where false stands for the style 'solid-pill' if none is
   * stored.
   */
  showTypeIcon?: boolean
}>

export type Coastline = Readonly<{
  mode: 'bands' | 'lines'
  /**
   * A whole number from 1 to 6.
   */
  ringCount: number
  ringSpacing: number
  ringOpacity: number
  color: string
  roughnessInfluence: number
}>

export type TerrainStyle = Readonly<{
  palette: 'larkspine-default'
  noiseOverlay: boolean
  noiseStrength: number
  noisyEdgeStrength: number
  terrainBlurPx: number
  biomeDistortion: number
  terrainBorderColor: string
  terrainBorderWidth: number
  terrainBorderDetachment: number
  terrainEdgeRoundness: number
  terrainRoughness: number
  coastline: Coastline
}>

/**
 * The parser builds the visibility record from this list, so a layer added here is visible in maps
 * stored before it.
 */
export const VISIBLE_LAYERS = ['sprites', 'landmass', 'regions', 'text', 'concepts'] as const
export type MapLayerVisibility = Readonly<Record<(typeof VISIBLE_LAYERS)[number], boolean>>

/** The lists of elements, each in drawing order. */
export type MapElements = Readonly<{
  icons: readonly MapStamp[]
  text: readonly MapTextLabel[]
  regions: readonly MapRegion[]
  paths: readonly MapPath[]
}>

/** Data URLs. The mask is opaque where there is land. */
export type LandImages = Readonly<{ landMask: string | null; landColorMap: string | null }>

export type MapEditorState = Readonly<{
  version: 1
  canvas: Size & { readonly background: string }
  view: MapView
  /**
   * Terrain strokes and region paint stay loosely typed, since the parser passes them on almost
   * unchecked.
   */
  layers: MapElements & LandImages & Readonly<{ terrain: readonly unknown[]; regionPaint: object }>
  mesh: Readonly<{ seed: number; spacing: 18 }>
  style: TerrainStyle
  tooling: Readonly<{ terrainBrushMode: 'add' | 'subtract' }>
  display: Readonly<{
    visibility: MapLayerVisibility
    regionsAboveSprites: boolean
    /**
     * Both records are keyed by the `ref_id` of the pin target.
     */
    concepts: Readonly<Record<string, MapPinStyle>>
    notes: Readonly<Record<string, MapPinStyle>>
  }>
}>
