import { clamp } from '@shared/utils/clamp'
import { hexAlpha, hexWithAlpha, normalizeHexColor } from '@themes/color/hex'

const FALLBACK = '#000000'

/** The values of the fields in the colour popover. */
export interface ColorEntries {
  /** The last complete colour, while the digits may be half typed. */
  color: string
  /** Hex digits without the sign. */
  digits: string
}

export const entriesOf = (color: string): ColorEntries => ({ color, digits: color.slice(1) })

export const colorOfDigits = (digits: string) => normalizeHexColor(`#${digits}`)

/** The values when the popover opens: the current colour, else what was typed before. */
export const openedEntries = (value: string | null | undefined, before?: ColorEntries) =>
  entriesOf(normalizeHexColor(value ?? '') ?? colorOfDigits(before?.digits ?? '') ?? FALLBACK)

export function typedEntries({ color }: ColorEntries, text: string): ColorEntries {
  const digits = text.replace(/^#/, '').toUpperCase().slice(0, 8)
  return { color: colorOfDigits(digits) ?? color, digits }
}

export const opacityPercent = (color: string) => Math.round(hexAlpha(color) * 100)

/** The colour at a typed opacity; unchanged when what is typed is no number. */
export function colorWithOpacity(color: string, text: string) {
  const percent = text.trim() === '' ? Number.NaN : Number(text)
  if (!Number.isFinite(percent)) return color
  return hexWithAlpha(color, clamp(Math.round(percent), 0, 100) / 100) ?? color
}
