import { toHexByte } from '@themes/color/hex'
import { cssColorToRgba } from '@themes/color/read-color'
import { AlignmentType, ShadingType } from 'docx'
import { splitFontFamilies } from '../typography/font-names'
import { fontSizeToPx } from '../typography/font-size'
import { withoutIllegalXmlCharacters } from '../utils/xml-characters'
import { toHalfPoints } from './units'

export const CODE_FONT = 'Courier New'
const FALLBACK_FONT = 'Times New Roman'
/** Word takes a CSS keyword for the name of a font that is missing, and may set typescript in a proportional one. */
const KEYWORD_FONTS: Readonly<Record<string, string>> = {
  monospace: CODE_FONT,
  serif: FALLBACK_FONT,
  'sans-serif': 'Arial',
}

/** An attribute as text that XML can carry; anything but a text or a number is empty. */
export const attrString = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number'
    ? withoutIllegalXmlCharacters(String(value))
    : ''

export function getAlignment(textAlign: unknown) {
  if (textAlign === 'center') return AlignmentType.CENTER
  if (textAlign === 'right') return AlignmentType.RIGHT
  return textAlign === 'justify' ? AlignmentType.JUSTIFIED : AlignmentType.LEFT
}

export function parseFontSize(size: unknown): number | undefined {
  const px = fontSizeToPx(size)
  return px && toHalfPoints(px)
}

/** Six hex digits; Word has no alpha. */
export function parseColor(color: unknown): string | undefined {
  const rgba = typeof color === 'string' ? cssColorToRgba(color) : null
  return rgba ? [rgba.r, rgba.g, rgba.b].map(toHexByte).join('') : undefined
}

export function normalizeDocxFontFamily(list: unknown): string {
  const [name = FALLBACK_FONT] = splitFontFamilies(attrString(list))
  return KEYWORD_FONTS[name.toLowerCase().replace(/^ui-/, '')] ?? name
}

export const isBoldWeight = (weight = 400) => weight >= 600

export const shadingOf = (fill: string | undefined) =>
  fill ? { type: ShadingType.CLEAR, color: 'auto', fill } : undefined
