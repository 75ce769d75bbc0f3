import { clamp } from './clamp'

/** A number held between two others. It may come as text, from the fields of a form. */
export function numberWithin(value: unknown, least: number, most: number): number | null {
  const isNumeric = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  const number = isNumeric ? Number(value) : Number.NaN
  return Number.isFinite(number) ? clamp(number, least, most) : null
}
