/*
 * Derives the background, border and text colour of a card from the note's colour and the theme.
 * `useNoteTint` reads the two theme tokens of the surface and computes again only when a colour
 * changes; `noteTintColors` does the arithmetic in OKLCH, on lightness, chroma and hue in that
 * order.
 */
import { useThemeTokenValue } from '@pages/foundation/kit/watch/theme-changes'
import { clamp } from '@shared/utils/clamp'
import { formatOklch, parseOklch, themeColorToHex } from '@themes/color/read-color'
import { readableThemeColor } from '@themes/color/readable-accent'
import { useMemo } from 'react'

export type NoteSurfaceName = 'default' | 'secondary-sidebar'

type Surface = { readonly background: string; readonly foreground: string }

/** A tinted card keeps the lightness of its surface and takes only a trace of the note's hue. */
export function noteTintColors(color: string | null | undefined, surface: Surface) {
  const [note, background, foreground] = [color ?? '', surface.background, surface.foreground].map(
    text => parseOklch(text)?.channels,
  )
  // If one of the three colours is missing or can't be parsed, there is no tint at all.
  if (!note || !background || !foreground) return undefined
  // Moves towards the text. A light surface of lightness 0.97 with dark text gets a tint of 0.93
  // and a border of 0.87; a dark one of 0.25 gets 0.29 and 0.35.
  const direction = foreground[0] > background[0] ? 1 : -1
  // Keeps the note's hue and caps its chroma: with a cap of 0.035, a chroma of 0.2 becomes 0.035
  // and one of 0.01 stays, so a dull colour isn't made stronger.
  const shade = (lightness: number, maxChroma: number) =>
    themeColorToHex(formatOklch([clamp(lightness, 0, 1), Math.min(note[1], maxChroma), note[2]]))
  const tint = shade(background[0] + direction * 0.04, 0.035)
  return {
    background: tint,
    border: shade(background[0] + direction * 0.1, 0.05),
    text: themeColorToHex(readableOr(shade(foreground[0], 0.1), tint, surface.foreground)),
  }
}

/**
 * `readableThemeColor` can throw. The surface's own text colour then stands in, so that one odd
 * colour doesn't break the rendering of a card.
 */
function readableOr(text: string, background: string, fallback: string): string {
  try {
    return readableThemeColor(text, background)
  } catch {
    return fallback
  }
}

export function useNoteTint(color: string | null | undefined, surface: NoteSurfaceName) {
  // Any surface but `'default'` is used as a token name itself, with `-foreground` added for its
  // text, so a new `NoteSurfaceName` needs both tokens in the theme.
  const isPage = surface === 'default'
  const background = useThemeTokenValue(isPage ? 'background' : surface)
  const foreground = useThemeTokenValue(isPage ? 'foreground' : `${surface}-foreground`)
  return useMemo(
    () => noteTintColors(color, { background, foreground }),
    [color, background, foreground],
  )
}
