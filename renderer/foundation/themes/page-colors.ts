import { sRGB_to_XYZ_D50, XYZ_D50_to_HSL } from '@csstools/color-helpers'
import {
  compositeOver,
  contrastRatio,
  READABLE_CONTRAST,
  rgbChannels,
} from '@themes/color/contrast'
import {
  clamp,
  hexToRgba,
  normalizeHexColor,
  type RgbColor,
  rgbToHex,
  to8Bit,
  toHexByte,
} from '@themes/color/hex'
import { cssColorToRgba, normalizeHue } from '@themes/color/read-color'

const white: RgbColor = { r: 255, g: 255, b: 255 }
const black: RgbColor = { r: 0, g: 0, b: 0 }

/** Lower-case hex. The alpha is kept where the text states one after a slash. */
export function cssColorToHex(text: string): string {
  const rgba = cssColorToRgba(text)
  if (!rgba) return '#000000'
  const alpha = text.includes('/') ? toHexByte(to8Bit(rgba.a)) : ''
  return (rgbToHex(rgba) + alpha).toLowerCase()
}

/** The colour at an alpha; `composeAlpha` multiplies it with the colour's own. */
export function colorToRgbaString(
  text: string,
  alpha: number,
  { composeAlpha = false } = {},
): string | null {
  const rgba = cssColorToRgba(text)
  if (!rgba) return null
  const { r, g, b, a } = rgba
  return `rgba(${r}, ${g}, ${b}, ${clamp(composeAlpha ? alpha * a : alpha, 0, 1)})`
}

/** A surface, as hex, below a colour that may let it shine through. */
export function blendOver(color: string | null | undefined, surface: string): string {
  const [over, under] = [cssColorToRgba(color ?? ''), hexToRgba(surface)]
  return over && under ? rgbToHex(compositeOver(over, under)) : surface
}

function toHsl(color: RgbColor): [hue: number, saturation: number, lightness: number] {
  const [hue, saturation, lightness] = XYZ_D50_to_HSL(sRGB_to_XYZ_D50(rgbChannels(color)))
  return [normalizeHue(hue), clamp(saturation, 0, 100), clamp(lightness, 0, 100)]
}

export function hslToRgb8(hue: number, saturation: number, lightness: number): RgbColor {
  const l = lightness / 100
  const reach = (saturation / 100) * Math.min(l, 1 - l)
  const channel = (offset: number) => {
    const sector = (offset + hue / 30) % 12
    return to8Bit(l - reach * Math.max(-1, Math.min(sector - 3, 9 - sector, 1)))
  }
  return { r: channel(0), g: channel(8), b: channel(4) }
}

/** The colour that a custom property has on the page now; white when it has none. */
export function readCssVariableHex(name = '--sidebar-background'): string {
  if (typeof document === 'undefined') return '#FFFFFF'
  const value = getComputedStyle(document.documentElement).getPropertyValue(name)
  const rgba = cssColorToRgba(value)
  return rgba ? rgbToHex(rgba) : '#FFFFFF'
}

export type ReadableColorOptions = {
  /** The surface as hex; without it the page's `sidebarBackgroundToken` is used. */
  readonly sidebarBackground?: string | null
  readonly sidebarBackgroundToken?: string
  /** A translucent colour that lies between the surface and the text. */
  readonly backgroundOverlay?: string | null
  readonly minContrast?: number
}

/**
 * A colour that a writer chose, made readable where it is shown: same hue, and the shade nearest to
 * the surface that can still be read.
 */
export function readableSidebarColor(
  color: string | null | undefined,
  options: ReadableColorOptions = {},
): string | undefined {
  const chosen = hexToRgba(color ?? '')
  if (!chosen) return undefined
  const surface = effectiveSurface(options)
  const shown = compositeOver(chosen, surface)
  const minimum = options.minContrast ?? READABLE_CONTRAST
  if (contrastRatio(shown, surface) >= minimum) return normalizeHexColor(color!)!

  const isDark = contrastRatio(white, surface) > contrastRatio(black, surface)
  const [hue, saturation] = toHsl(shown)
  for (let step = 0; step <= 100; step++) {
    const shade = hslToRgb8(hue, saturation, isDark ? step : 100 - step)
    if (contrastRatio(shade, surface) >= minimum) return rgbToHex(shade)
  }
  return isDark ? '#FFFFFF' : '#000000'
}

function effectiveSurface(options: ReadableColorOptions): RgbColor {
  const surface =
    hexToRgba(options.sidebarBackground ?? '') ??
    hexToRgba(readCssVariableHex(options.sidebarBackgroundToken))!
  const overlay = cssColorToRgba(options.backgroundOverlay ?? '')
  return overlay ? compositeOver(overlay, surface) : surface
}
