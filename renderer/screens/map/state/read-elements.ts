/*
 * Reads stored stamps, labels and paths into typed records. Each normalizer returns null when
 * something essential is missing, which makes the list reader drop that entry, and repairs lesser
 * fields with a default or by leaving them out. Stamps and labels share the reading of position,
 * scale and rotation, while paths check their points more strictly.
 */
import { oneOf } from '@shared/utils/one-of'
import type { Point } from '../geometry/points'
import { archOver, ROAD_DEFAULTS, TEXT_DEFAULTS } from './defaults'
import type { MapPath, MapStamp, MapTextLabel } from './map-state'
import {
  fieldsOf,
  readColor,
  readFraction,
  readList,
  readNumber,
  readPoint,
  readText,
  unlessEmpty,
  withoutUndefined,
} from './read-values'

type Stored = Record<string, unknown>

function readPlacement(stored: Stored) {
  const point = readPoint(stored)
  const [scale, rotation] = [readNumber(stored.scale), readNumber(stored.rotation)]
  // Scale is compared with undefined because 0 is a readable number; a truthiness test would also
  // drop every element with rotation 0.
  if (!point || scale === undefined || rotation === undefined) return null
  return { ...point, scale, rotation }
}

/**
 * Only a real true is kept, so unflipped elements carry no flip keys. Spreading false adds
 * nothing.
 */
const readFlips = ({ flipX, flipY }: Stored): Pick<MapStamp, 'flipX' | 'flipY'> => ({
  ...(flipX === true && { flipX }),
  ...(flipY === true && { flipY }),
})

/**
 * Unreadable colours are dropped one by one. If none is left the result is undefined, and the
 * stamp is stored without tints.
 */
export function readTints(value: unknown) {
  const colors = Object.entries(fieldsOf(value)).map(([id, color]) => [id, readColor(color)])
  return unlessEmpty(withoutUndefined(Object.fromEntries(colors))) as MapStamp['tintHexes']
}

export function normalizeMapStamp(value: unknown): MapStamp | null {
  const stored = fieldsOf(value)
  const { id, iconId } = stored
  const placement = readPlacement(stored)
  // An unknown `iconId` still passes, as only its type is checked.
  if (typeof id !== 'string' || typeof iconId !== 'string' || !placement) return null
  return withoutUndefined({
    id,
    iconId,
    ...placement,
    opacity: readFraction(stored.opacity),
    ...readFlips(stored),
    tintHexes: readTints(stored.tintHexes),
  })
}

export function normalizeMapTextLabel(value: unknown): MapTextLabel | null {
  const stored = fieldsOf(value)
  const placement = readPlacement(stored)
  // Size is essential, unlike the other text settings: without a readable one the label is
  // dropped, while 300 is merely lowered to 240.
  const fontSize = readNumber(stored.fontSize, 6, 240)
  if (typeof stored.id !== 'string' || !placement || fontSize === undefined) return null
  const curve = readList(stored.curve, readPoint)
  // `scale` has to follow the spread of the placement, whose unclamped value it replaces. Its `!`
  // holds because the placement was already checked to have a finite scale.
  return {
    id: stored.id,
    text: readText(stored.text) ?? '',
    ...placement,
    scale: readNumber(placement.scale, 0.05, 20)!,
    opacity: readFraction(stored.opacity) ?? 1,
    ...readFlips(stored),
    fontFamily: readText(stored.fontFamily)?.trim() || TEXT_DEFAULTS.fontFamily,
    fontSize,
    colorHex: readColor(stored.colorHex) ?? TEXT_DEFAULTS.colorHex,
    strokeColorHex: readColor(stored.strokeColorHex) ?? TEXT_DEFAULTS.strokeColorHex,
    strokeWidth: readNumber(stored.strokeWidth, 0, 12) ?? TEXT_DEFAULTS.strokeWidth,
    letterSpacing: readNumber(stored.letterSpacing, -8, 48) ?? 0,
    textTransform: stored.textTransform === 'uppercase' ? 'uppercase' : 'none',
    align: oneOf(['left', 'right'], stored.align) ?? 'center',
    curve: curve.length >= 2 ? curve : archOver(80),
  }
}

/**
 * `Number.isFinite` does not convert, so '1' or null is no coordinate here, although `readPoint`
 * would accept both.
 */
const isPoint = (value: unknown): value is Point =>
  Number.isFinite(fieldsOf(value).x) && Number.isFinite(fieldsOf(value).y)

/** Keeps every kind of path: a later version may know more than roads. */
export function normalizeMapPath(value: unknown): MapPath | null {
  const stored = fieldsOf(value)
  const points = Array.isArray(stored.points) ? stored.points.filter(isPoint) : []
  // Counted after the bad points are gone: two stored points of which one is damaged do not make a
  // path.
  if (points.length < 2) return null
  // The points are the stored objects themselves, so extra fields on them survive. A path without
  // an id gets a new one on each reading.
  return {
    id: readText(stored.id) ?? crypto.randomUUID(),
    kind: readText(stored.kind) ?? 'road',
    width: readNumber(stored.width) ?? 2,
    points,
    colorHex: readColor(stored.colorHex) ?? ROAD_DEFAULTS.colorHex,
    borderColorHex: readColor(stored.borderColorHex) ?? ROAD_DEFAULTS.borderColorHex,
    borderWidth: readNumber(stored.borderWidth, 0, 4) ?? ROAD_DEFAULTS.borderWidth,
    lineStyle: stored.lineStyle === 'solid' ? 'solid' : 'dashed',
    dashGap: readNumber(stored.dashGap, 0, 40) ?? ROAD_DEFAULTS.dashGap,
  }
}
