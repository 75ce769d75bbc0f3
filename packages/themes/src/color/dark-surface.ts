const OKLCH = /^oklch\(\s*([\d.]+)(%?)\s+([\d.]+)\s+([\d.]+)/i

/** The luminance at which black and white stand out equally. */
const MIDDLE_LUMINANCE = Math.sqrt(1.05 * 0.05) - 0.05

/**
 * Whether white reads better on a theme's surface than black. Themes hold their colours in one
 * notation, and a page that is starting need not load the reader of all others for this.
 */
export function isDarkSurface(color: string): boolean {
  const [, lightness, percent, chroma, hue] = OKLCH.exec(color) ?? []
  if (!lightness) return false
  const angle = (Number(hue) * Math.PI) / 180
  const l = Number(lightness) / (percent ? 100 : 1)
  const a = Number(chroma) * Math.cos(angle)
  const b = Number(chroma) * Math.sin(angle)
  const luminance =
    -0.0405757 * (l + 0.3963378 * a + 0.2158038 * b) ** 3 +
    1.1122868 * (l - 0.1055613 * a - 0.0638542 * b) ** 3 -
    0.0717111 * (l - 0.0894842 * a - 1.2914855 * b) ** 3
  return luminance < MIDDLE_LUMINANCE
}
