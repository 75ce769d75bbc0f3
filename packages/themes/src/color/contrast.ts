import { contrast_ratio_wcag_2_1 } from '@csstools/color-helpers'
import { clamp, type RgbaColor, type RgbColor } from './hex'
import { cssColorToRgba } from './read-color'

/** What text needs to be readable on its surface. */
export const READABLE_CONTRAST = 4.5

export const rgbChannels = ({ r, g, b }: RgbColor): [number, number, number] => [
  r / 255,
  g / 255,
  b / 255,
]

export function compositeOver(color: RgbaColor, background: RgbColor): RgbColor {
  const alpha = clamp(color.a, 0, 1)
  const mix = (over: number, under: number) => Math.round(over * alpha + under * (1 - alpha))
  return {
    r: mix(color.r, background.r),
    g: mix(color.g, background.g),
    b: mix(color.b, background.b),
  }
}

/** From 1 (the same) to 21 (black on white). */
export const contrastRatio = (one: RgbColor, other: RgbColor) =>
  contrast_ratio_wcag_2_1(rgbChannels(one), rgbChannels(other))

/** The contrast as it is seen, after whatever shines through has been mixed in. */
export function getColorContrast(
  foreground: string,
  background: string,
  backing = '#ffffff',
): number {
  const [front, back, ground] = [foreground, background, backing].map(cssColorToRgba)
  if (!front || !back || !ground) throw new Error('Cannot measure an unsupported color.')
  const surface = compositeOver(back, ground)
  return contrastRatio(compositeOver(front, surface), surface)
}

/** Black or white, whichever reads better on a filled shape that lies on a surface. */
export function readableFillText(fill: string, surface: string): string {
  const black = getColorContrast('#000000', fill, surface)
  const white = getColorContrast('#ffffff', fill, surface)
  return black >= white ? 'oklch(0 0 0)' : 'oklch(1 0 0)'
}

/** The first of the candidates that stand out most from the surface. */
export function pickMostContrastingColor(
  surface: string,
  candidates: readonly [string, ...string[]],
): string {
  if (!cssColorToRgba(surface)) return candidates[0]
  const contrasts = candidates.map(candidate => getColorContrast(candidate, surface))
  return candidates[contrasts.indexOf(Math.max(...contrasts))]!
}
