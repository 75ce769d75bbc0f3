import { colorForSurface, useSurface } from '@pages/foundation/concepts/concept-style'
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { blendOver, cssColorToHex } from '@pages/foundation/themes/page-colors'
import { pickMostContrastingColor } from '@themes/color/contrast'
import type { CSSProperties } from 'react'

/**
 * The background colour of a document's tags and references, as hex, and the theme's text colours in shades that are
 * readable on it. Only documents with their own background colour need those.
 */
export function usePageGround(backgroundColor: string | undefined) {
  const background = useSurface('background')
  const foreground = useThemeTokenValue('foreground')
  const muted = useThemeTokenValue('muted-foreground')
  if (!backgroundColor) return { surface: background, style: undefined, shade: undefined }
  const surface = blendOver(backgroundColor, background)
  const style = {
    '--foreground': pickMostContrastingColor(surface, [foreground, background]),
    '--muted-foreground': colorForSurface(cssColorToHex(muted), surface),
    '--wash': 'color-mix(in oklab, var(--foreground) 8%, transparent)',
  } as CSSProperties
  const isDark = pickMostContrastingColor(surface, ['#000000', '#ffffff']) === '#ffffff'
  return { surface, style, shade: isDark ? 'dark' : 'light' }
}
