/*
 * Creates, reads, patches and locates the regions of a map. New and patched regions pass through
 * `normalizeMapRegion` just like stored ones, so the limits and defaults are held in one place.
 * The fill keeps its colour and its opacity apart: a colour with alpha is split on the way in.
 */
import { oneOf } from '@shared/utils/one-of'
import { hexAlpha } from '@themes/color/hex'
import type { Point } from '../geometry/points'
import { meanOf, polygonCentroid, polygonHolds } from '../geometry/polygons'
import { REGION_DEFAULTS as DEFAULTS } from './defaults'
import {
  FILL_PATTERNS,
  FILL_VISIBILITIES,
  LABEL_DISPLAYS,
  type MapRegion,
  OUTLINE_STYLES,
} from './map-state'
import {
  fieldsOf,
  readColor,
  readFraction,
  readList,
  readNumber,
  readPoint,
  readText,
  withoutUndefined,
} from './read-values'

const MAX_LABEL_LENGTH = 160

/**
 * Nine characters are a hash and eight digits, the last two of which are the alpha.
 */
const alphaOf = (color: string | undefined) => (color?.length === 9 ? hexAlpha(color) : undefined)

export function normalizeMapRegion(value: unknown): MapRegion | null {
  const stored = fieldsOf(value)
  const points = readList(stored.points, readPoint)
  // Counted after unreadable points were dropped, so a triangle with one bad corner is no region.
  if (points.length < 3) return null
  const color = readColor(stored.colorHex)
  const colorHex = color?.slice(0, 7) ?? DEFAULTS.colorHex
  // Both coordinates or neither: `readPoint` gives null if one of them is unreadable.
  const anchor = readPoint({ x: stored.labelX, y: stored.labelY })
  // A stored opacity wins over the alpha of the colour. The outline takes the fill colour only
  // when it has none of its own, so recolouring the fill later leaves it alone. A concept id of 0
  // or less is removed.
  return withoutUndefined({
    id: readText(stored.id)?.trim() ? String(stored.id) : crypto.randomUUID(),
    points,
    colorHex,
    opacity: readFraction(stored.opacity) ?? alphaOf(color),
    fillPattern: oneOf(FILL_PATTERNS, stored.fillPattern) ?? 'solid',
    fillVisibility: oneOf(FILL_VISIBILITIES, stored.fillVisibility) ?? 'always',
    strokeColorHex: readColor(stored.strokeColorHex) ?? colorHex,
    strokeLineStyle: oneOf(OUTLINE_STYLES, stored.strokeLineStyle) ?? 'solid',
    strokeWidth: readNumber(stored.strokeWidth, 0.25, 8) ?? DEFAULTS.strokeWidth,
    conceptId: Math.round(readNumber(stored.conceptId, 0) ?? 0) || undefined,
    label: readText(stored.label)?.trim().slice(0, MAX_LABEL_LENGTH) || undefined,
    labelX: anchor?.x,
    labelY: anchor?.y,
    labelDisplay: oneOf(LABEL_DISPLAYS, stored.labelDisplay) ?? 'always',
    labelFontFamily: readText(stored.labelFontFamily)?.trim() || DEFAULTS.labelFontFamily,
    labelFontSize: readNumber(stored.labelFontSize, 8, 96) ?? DEFAULTS.labelFontSize,
    labelColorHex: readColor(stored.labelColorHex) ?? DEFAULTS.labelColorHex,
    labelStrokeColorHex: readColor(stored.labelStrokeColorHex) ?? DEFAULTS.labelStrokeColorHex,
    labelHighlightColorHex: readColor(stored.labelHighlightColorHex) ?? null,
  })
}

/** `points` must be at least three. */
export function createRegionRecord(
  points: readonly Point[],
  colorHex: string,
  conceptId?: number,
  label?: string,
): MapRegion {
  const { x: labelX, y: labelY } = meanOf(points)
  const { opacity } = DEFAULTS
  // The `!` needs three points with finite coordinates. The anchor is stored, so the label stays
  // where it is when the points are patched later.
  return normalizeMapRegion({ points, colorHex, opacity, conceptId, label, labelX, labelY })!
}

/** A colour with an alpha also sets the opacity; an invalid one changes nothing. */
export function applyRegionPatch(region: MapRegion, patch: Partial<MapRegion>): MapRegion {
  // Tests for the key, not the value: a patch with an undefined or empty colour resets it to the
  // default, while a patch without the key keeps the current one.
  const color = 'colorHex' in patch ? readColor(patch.colorHex || DEFAULTS.colorHex) : undefined
  const colorHex = color ?? region.colorHex
  // The order matters. An opacity given in the patch beats the alpha, and the checked colour comes
  // last so that an invalid one cannot slip through. The alpha is applied here because the
  // normalizer would prefer the opacity the region already has.
  const patched = { ...region, opacity: alphaOf(color) ?? region.opacity, ...patch, colorHex }
  // Null comes back when the patch leaves fewer than three usable points, and the region then
  // stays as it was.
  return normalizeMapRegion(patched) ?? region
}

export const labelAnchorOf = ({ labelX: x, labelY: y, points }: MapRegion): Point =>
  x === undefined || y === undefined ? polygonCentroid(points) : { x, y }

/** The preferred region if it holds the point, else the topmost one that does. */
export function regionAtPoint(
  regions: readonly MapRegion[],
  point: Point,
  preferredId?: string | null,
) {
  const holding = regions.filter(({ points }) => polygonHolds(points, point))
  // Regions are in drawing order, so the last one that holds the point is on top. The result is
  // undefined if none does.
  return holding.find(({ id }) => id === preferredId) ?? holding.at(-1)
}
