/*
 * Checks the stylesheet of the bundled themes as text, without a browser. The tokens of each theme
 * are read from the CSS, compared with the full list of keys and parsed, and the parsed values
 * feed all later checks. Pairs of tokens are then measured for contrast, 4.5 at least for text and
 * 3 for shapes, and the background has to agree with the list of dark themes. The last test ties
 * one theme to the default tokens.
 */
import { readFileSync } from 'node:fs'
import { describe, expect, it } from 'vitest'
import { getColorContrast } from './color/contrast'
import { isDarkSurface } from './color/dark-surface'
import { normalizeThemeColor } from './color/read-color'
import { readBuiltInTokens } from './testing/built-in-tokens'
import { BUNDLED_THEME_IDS, DARK_BUNDLED_THEME_IDS } from './theme/built-in-themes'
import { DEFAULT_THEME_TOKENS } from './theme/default-tokens'
import {
  parseThemeTokens,
  THEME_TOKEN_KEYS,
  type ThemeTokenKey,
  type ThemeTokens,
} from './theme/theme-tokens'

const css = readFileSync(new URL('./built-in-themes.css', import.meta.url), 'utf8')

/**
 * Arrays are compared in order, so a theme fails when a token is missing, added or merely out of
 * the order of `THEME_TOKEN_KEYS`.
 */
function tokensOf(id: string): ThemeTokens {
  const tokens = readBuiltInTokens(css, id)
  expect(Object.keys(tokens)).toEqual([...THEME_TOKEN_KEYS])
  return parseThemeTokens(tokens)
}

type Pair = readonly [ThemeTokenKey, surface: ThemeTokenKey, ground?: ThemeTokenKey]

/** Text on its surface; the third is what shines through a translucent surface. */
const textPairs: readonly Pair[] = [
  ['foreground', 'background'],
  ['muted-foreground', 'background'],
  ['muted-foreground', 'muted'],
  ['editor-foreground', 'background'],
  ['editor-foreground', 'highlight'],
  ['editor-foreground', 'selection'],
  ['dialogue-highlight', 'background'],
  ['primary', 'background'],
  ['destructive', 'background'],
  ['primary-foreground', 'primary'],
  ['destructive-foreground', 'destructive'],
  ['accent-foreground', 'accent'],
  ['sidebar-foreground', 'sidebar-background'],
  ['sidebar-foreground', 'sidebar-accent', 'sidebar-background'],
  ['sidebar-primary', 'sidebar-background'],
  ['shell-foreground', 'shell-background'],
  ['shell-accent-foreground', 'shell-accent'],
  ['nav-main-accent-foreground', 'nav-main-accent'],
  ['secondary-sidebar-foreground', 'secondary-sidebar'],
  ['secondary-sidebar-muted-foreground', 'secondary-sidebar'],
  ['secondary-sidebar-foreground', 'secondary-sidebar-active', 'secondary-sidebar'],
  ['secondary-sidebar-accent-foreground', 'secondary-sidebar-accent'],
  ['secondary-sidebar-primary', 'secondary-sidebar'],
  ['secondary-sidebar-primary-foreground', 'secondary-sidebar-primary'],
  ['storygraph-node', 'storygraph-background', 'background'],
]

/** Borders of fields, focus rings, and colours that tell things apart. */
const shapePairs: readonly Pair[] = [
  ['input', 'background'],
  ['ring', 'background'],
  ['ring', 'sidebar-background'],
  ['colour-1', 'background'],
  ['colour-2', 'background'],
  ['colour-3', 'background'],
  ['colour-4', 'background'],
  ['storygraph-active', 'background'],
]

describe.each(BUNDLED_THEME_IDS)('the theme %s', id => {
  // Runs while the tests are being collected, so a theme with wrong keys fails before any of its
  // tests exist.
  const tokens = tokensOf(id)

  // Returns descriptions instead of a boolean, so one failure names every faint pair of the theme.
  // The limit applies to the unrounded contrast: 4.497 misses 4.5 and is still printed as 4.50.
  const faintOnes = (pairs: readonly Pair[], minimum: number) =>
    pairs
      .map(([front, surface, ground = 'background']) => ({
        pair: `${front} on ${surface}`,
        contrast: getColorContrast(tokens[front], tokens[surface], tokens[ground]),
      }))
      .filter(({ contrast }) => contrast < minimum)
      .map(({ pair, contrast }) => `${pair}: ${contrast.toFixed(2)}`)

  it('can be read', () => expect(faintOnes(textPairs, 4.5)).toEqual([]))

  it('shows its fields, focus and categories', () => expect(faintOnes(shapePairs, 3)).toEqual([]))

  it('is as dark or light as its list says', () => {
    // A nearly black background stands out more from white than from black, which makes it dark; a
    // tie counts as light.
    const isDark =
      getColorContrast('#fff', tokens.background) > getColorContrast('#000', tokens.background)
    expect(isDark).toBe(DARK_BUNDLED_THEME_IDS.has(id))
    expect(isDarkSurface(tokens.background)).toBe(isDark)
  })
})

it('fills what a theme leaves out from the first theme', () => {
  const normalized = Object.fromEntries(
    Object.entries(DEFAULT_THEME_TOKENS).map(([key, value]) => [
      key,
      key === 'radius' ? value : normalizeThemeColor(value),
    ]),
  )
  // The whole set is compared, so a changed colour in this theme needs the same change in the
  // default tokens.
  expect(tokensOf('beta')).toEqual(normalized)
})
