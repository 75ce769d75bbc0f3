import {
  type Color,
  HSL_to_XYZ_D50,
  sRGB_to_XYZ_D50,
  XYZ_D50_to_OKLCH,
} from '@csstools/color-helpers'
import { type ColorData, ColorNotation, color, serializeRGB } from '@csstools/css-color-parser'
import { parseComponentValue } from '@csstools/css-parser-algorithms'
import { isTokenNumeric, tokenize } from '@csstools/css-tokenizer'
import { clamp, type RgbaColor, type RgbColor, rgbaToHex } from './hex'

/** A colour as it was written: the channels are in the units of its notation. */
export type ParsedColor = Omit<ColorData, 'alpha'> & { readonly alpha: number }

export type OklchColor = {
  /** Lightness from 0 to 1, chroma, and hue in degrees. */
  readonly channels: readonly [number, number, number]
  readonly alpha: number
}

/** No colour that a screen can show has a larger chroma. */
export const MAX_THEME_CHROMA = 0.5

/** Reads any CSS colour that stands for itself: `currentcolor`, system colours and variables don't. */
export function readCssColor(text: string): ParsedColor | null {
  const tokens = tokenize({ css: text })
  if (tokens.some(token => isTokenNumeric(token) && !Number.isFinite(token[4].value))) return null
  // The parser closes an open bracket by itself and only mentions it.
  let isWhole = true
  const value = parseComponentValue(tokens, {
    onParseError: () => {
      isWhole = false
    },
  })
  const data = isWhole && value && color(value)
  return data && typeof data.alpha === 'number' ? { ...data, alpha: data.alpha } : null
}

/** Like `readCssColor`, and also reads the bare "210 40% 98%" that older themes stored. */
export function parseColorData(text: string): ParsedColor | null {
  const trimmed = text.trim()
  if (trimmed === '') return null
  const parsed =
    readCssColor(trimmed) ?? (trimmed.includes('(') ? null : readCssColor(`hsl(${trimmed})`))
  if (!parsed?.channels.every(Number.isFinite)) return null
  const hasTooMuchChroma =
    parsed.colorNotation === ColorNotation.OKLCH && parsed.channels[1] > MAX_THEME_CHROMA
  return hasTooMuchChroma ? null : parsed
}

/** The colour as a screen shows it, with what lies outside of its range brought inside. */
export function toRgba({ alpha, ...data }: ParsedColor): RgbaColor {
  const [r, g, b] = serializeRGB({ ...data, alpha: 1 })
    .toString()
    .match(/\d+/g)!
    .map(Number)
  return { r: r!, g: g!, b: b!, a: clamp(alpha, 0, 1) }
}

export function cssColorToRgba(text: string): RgbaColor | null {
  const parsed = parseColorData(text)
  return parsed && toRgba(parsed)
}

export function normalizeHue(hue: number): number {
  return Number.isFinite(hue) ? ((hue % 360) + 360) % 360 : 0
}

export function parseOklch(text: string): OklchColor | null {
  const parsed = parseColorData(text)
  if (!parsed) return null
  const [lightness, chroma, hue] = oklchChannels(parsed)
  return {
    channels: [clamp(lightness, 0, 1), Number.isFinite(chroma) ? chroma : 0, normalizeHue(hue)],
    alpha: clamp(parsed.alpha, 0, 1),
  }
}

function oklchChannels(parsed: ParsedColor): Color {
  if (parsed.colorNotation === ColorNotation.OKLCH) return parsed.channels
  if (parsed.colorNotation === ColorNotation.HSL) {
    const [hue, saturation, lightness] = parsed.channels
    const channels: Color = [normalizeHue(hue), clamp(saturation, 0, 100), clamp(lightness, 0, 100)]
    return XYZ_D50_to_OKLCH(HSL_to_XYZ_D50(channels))
  }
  return rgbToOklch(toRgba(parsed))
}

export function rgbToOklch({ r, g, b }: RgbColor): Color {
  return XYZ_D50_to_OKLCH(sRGB_to_XYZ_D50([r / 255, g / 255, b / 255]))
}

export function oklchToRgba(channels: readonly [number, number, number]): RgbaColor {
  return toRgba({
    colorNotation: ColorNotation.OKLCH,
    channels: [...channels],
    alpha: 1,
    syntaxFlags: new Set(),
  })
}

const sevenDecimals = (value: number) => Number(value.toFixed(7))

export function formatOklch([lightness, chroma, hue]: readonly number[], alpha = 1): string {
  const isGrey = chroma! < 0.000_000_1
  const channels = [lightness!, chroma!, isGrey ? 0 : hue!].map(sevenDecimals).join(' ')
  return alpha < 1 ? `oklch(${channels} / ${sevenDecimals(alpha)})` : `oklch(${channels})`
}

/** The form in which themes store every colour, or null when the text is no colour. */
export function normalizeThemeColor(text: string): string | null {
  const parsed = parseOklch(text)
  return parsed && formatOklch(parsed.channels, parsed.alpha)
}

/** Lower-case hex, with the alpha only where there is one. Black when the text is no colour. */
export function themeColorToHex(text: string): string {
  const rgba = cssColorToRgba(text)
  return rgba ? rgbaToHex(rgba).toLowerCase() : '#000000'
}
