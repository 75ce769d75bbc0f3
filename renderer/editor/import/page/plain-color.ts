import { cssColorToRgba } from '@themes/color/read-color'

/**
 * Whether a colour is a grey close to black or white, in any notation: newer web pages have "oklch(0.21 0.03 265)". Text
 * of web pages and word processors has one without its writer's choice, and one of them is invisible in any theme.
 */
export function isPlainColor(color: string | null): boolean {
  if (/^windowtext$/i.test(color ?? '')) return true
  const rgba = cssColorToRgba(color ?? '')
  if (!rgba) return false
  const channels = [rgba.r, rgba.g, rgba.b]
  const [least, most] = [Math.min(...channels), Math.max(...channels)]
  return most - least <= 40 && (most <= 110 || least >= 190)
}
