import { compositeOver, contrastRatio, getColorContrast, READABLE_CONTRAST } from './contrast'
import { cssColorToRgba, formatOklch, oklchToRgba, parseOklch, rgbToOklch } from './read-color'

const LIGHTNESS_STEPS = 1000
const white = { r: 255, g: 255, b: 255 }

/** The accent at the nearest lightness at which it can be read on the surface, darker ones first. */
export function readableThemeColor(
  accent: string,
  surface: string,
  minimum = READABLE_CONTRAST,
): string {
  const parsed = parseOklch(accent)
  if (!parsed) throw new Error('Cannot adapt an unsupported theme color.')
  if (parsed.alpha === 1 && getColorContrast(accent, surface) >= minimum) return accent

  const surfaceColor = cssColorToRgba(surface)
  if (!surfaceColor) throw new Error('Cannot measure an unsupported color.')
  const ground = compositeOver(surfaceColor, white)
  const [lightness, chroma, hue] = parsed.channels

  for (let step = 1; step <= LIGHTNESS_STEPS; step++) {
    for (const offset of [-step, step]) {
      const candidate = lightness + offset / LIGHTNESS_STEPS
      if (candidate < 0 || candidate > 1) continue
      // Measured as the screen shows it, and returned as just that colour.
      const shown = oklchToRgba([candidate, chroma, hue])
      if (contrastRatio(shown, ground) >= minimum) return formatOklch(rgbToOklch(shown))
    }
  }
  throw new Error('Theme surfaces do not admit a shared readable accent.')
}
