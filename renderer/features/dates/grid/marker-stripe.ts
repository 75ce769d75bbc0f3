/*
 * Turns item colors into a CSS background: none without items, a plain color for one, hard-edged
 * stripes for two or three.
 */
import type { CSSProperties } from 'react'

const FALLBACK_COLOR = 'rgb(16 185 129 / 0.9)'

/** The colors of the first three items side by side. */
export function markerStripeStyle(
  items: readonly { readonly color?: string | null }[],
): CSSProperties | undefined {
  const colors = items.slice(0, 3).map(item => item.color || FALLBACK_COLOR)
  if (colors.length < 2) return colors[0] ? { background: colors[0] } : undefined
  // Three colors meet at 33.3333% and 66.6667%; `Number` drops trailing zeros, so two meet at 50%.
  const stop = (index: number) => `${Number(((index * 100) / colors.length).toFixed(4))}%`
  const stripes = colors.map((color, index) => `${color} ${stop(index)} ${stop(index + 1)}`)
  return { background: `linear-gradient(to right, ${stripes.join(', ')})` }
}
