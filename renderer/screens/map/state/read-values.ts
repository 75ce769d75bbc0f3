/*
 * Small converters that the map normalizers combine to read values of unknown type. They signal
 * bad input through their result, so a caller picks the fallback with `??`, or drops the entry.
 */
import { normalizeHexColor } from '@shared/colors/hex-color'
import { clamp } from '@shared/utils/clamp'
import { isRecord } from '@shared/utils/is-record'
import type { Point } from '../geometry/points'

// Lenient readers of stored JSON. Each returns `undefined` for a value that it cannot use.

/** Also converts numeric text, booleans and null. */
export function readNumber(value: unknown, min = -Infinity, max = Infinity): number | undefined {
  // Objects and arrays are refused first, because `Number([5])` would give 5. Null is let through
  // and becomes 0.
  const number = typeof value === 'object' && value !== null ? Number.NaN : Number(value)
  // Infinity is refused before clamping, so it does not turn into the upper limit.
  return Number.isFinite(number) ? clamp(number, min, max) : undefined
}

export const readFraction = (value: unknown) => readNumber(value, 0, 1)

export const readText = (value: unknown) => (typeof value === 'string' ? value : undefined)

export const readBoolean = (value: unknown) => (typeof value === 'boolean' ? value : undefined)

/**
 * An alpha in the colour is kept, as in '#aabbcc88'; callers that want six digits cut it off.
 */
export const readColor = (value: unknown) => normalizeHexColor(readText(value) ?? '')?.toLowerCase()

export const fieldsOf = (value: unknown) => (isRecord(value) ? value : {})

export function readList<Item>(value: unknown, read: (entry: unknown) => Item | null): Item[] {
  // `map` also passes the index as a second argument, so `read` must not have an optional one:
  // `readNumber` would take the index as its minimum.
  return Array.isArray(value) ? value.map(read).filter(item => item !== null) : []
}

export function readPoint(value: unknown): Point | null {
  const [x, y] = [readNumber(fieldsOf(value).x), readNumber(fieldsOf(value).y)]
  return x === undefined || y === undefined ? null : { x, y }
}

/**
 * An undefined field still counts as a key and overwrites in a spread, hence its removal.
 */
export const withoutUndefined = <const Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Fields

export const unlessEmpty = <Fields extends object>(fields: Fields) =>
  Object.keys(fields).length > 0 ? fields : undefined
