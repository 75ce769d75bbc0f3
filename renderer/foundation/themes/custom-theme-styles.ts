import type { CustomTheme } from '@themes/theme/appearance'
import { DEFAULT_THEME_TOKENS } from '@themes/theme/default-tokens'
import { customThemeId } from '@themes/theme/theme-names'

/** A normalized colour or a radius. Tokens were parsed when they were stored; the parser is too large for start-up. */
const TOKEN_VALUE = /^(?:oklch\([\d\s./%e+-]+\)|[\d.]+(?:rem|px|em))$/

/** The style block that draws whatever carries the theme's id in the theme. */
export function themeTokensCss(themeId: string, tokens: Readonly<Record<string, string>>): string {
  const lines = Object.entries(DEFAULT_THEME_TOKENS).map(([key, fallback]) => {
    const value = tokens[key] ?? ''
    return `  --${key}: ${TOKEN_VALUE.test(value) ? value : fallback};`
  })
  const id = themeId.replaceAll(/["\\]/g, '\\$&')
  return [`[data-theme="${id}"] {`, ...lines, '}'].join('\n')
}

export function customThemesCss(themes: readonly Pick<CustomTheme, 'slug' | 'tokens'>[]): string {
  return themes.map(({ slug, tokens }) => themeTokensCss(customThemeId(slug), tokens)).join('\n\n')
}
