import { PRESET_COLORS } from '@pages/foundation/kit/color/preset-colors'
import { normalizeHexColor } from '@themes/color/hex'

export const RECENT_COLOR_LIMIT = 8

/** What the writer used last, filled up with the colours that everybody has. */
export function recentColorsWithDefaults(recent: readonly string[]): string[] {
  const known = recent.map(normalizeHexColor).filter(color => color !== null)
  return [...new Set([...known, ...PRESET_COLORS])].slice(0, RECENT_COLOR_LIMIT)
}
