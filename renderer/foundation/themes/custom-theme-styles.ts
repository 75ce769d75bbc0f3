import type { CustomTheme } from '@themes/theme/appearance'
import { BUNDLED_THEME_IDS } from '@themes/theme/built-in-themes'
import { parseThemeFile, type ThemeFile } from '@themes/theme/theme-file'
import { CUSTOM_DRAFT_THEME_ID, customThemeId } from '@themes/theme/theme-names'
import { parseThemeTokens, THEME_TOKEN_KEYS } from '@themes/theme/theme-tokens'

/** The style block that draws whatever carries the theme's id in the theme. */
export function themeTokensCss(themeId: string, tokens: Readonly<Record<string, string>>): string {
  const complete = parseThemeTokens(tokens)
  const lines = THEME_TOKEN_KEYS.map(key => `  --${key}: ${complete[key]};`)
  const id = themeId.replaceAll(/["\\]/g, '\\$&')
  return [`[data-theme="${id}"] {`, ...lines, '}'].join('\n')
}

export function customThemesCss(themes: readonly Pick<CustomTheme, 'slug' | 'tokens'>[]): string {
  return themes.map(({ slug, tokens }) => themeTokensCss(customThemeId(slug), tokens)).join('\n\n')
}

/** The draft comes from local storage; a damaged one must not keep the window from rendering. */
export function draftThemeCss(tokens: Readonly<Record<string, string>>): string {
  try {
    return themeTokensCss(CUSTOM_DRAFT_THEME_ID, tokens)
  } catch {
    return ''
  }
}

type ThemeSlugs = readonly Pick<CustomTheme, 'slug'>[]

/** The slug, or the first numbered one that no other theme has. */
export function uniqueThemeSlug(slug: string, customThemes: ThemeSlugs): string {
  const taken = new Set<string>([...customThemes.map(theme => theme.slug), ...BUNDLED_THEME_IDS])
  if (!taken.has(slug)) return slug
  let number = 2
  while (taken.has(`${slug}-${number}`)) number++
  return `${slug}-${number}`
}

type ThemeInput = Pick<ThemeFile, 'name' | 'slug' | 'tokens' | 'options'>

/** Reads a theme file that the writer chose, and has it stored under a slug of its own. */
export async function importThemeFile<Created>(
  file: Pick<File, 'text'>,
  customThemes: ThemeSlugs,
  create: (theme: ThemeInput) => Promise<Created>,
): Promise<Created> {
  const { name, slug, tokens, options } = parseThemeFile(JSON.parse(await file.text()))
  return create({ name, slug: uniqueThemeSlug(slug, customThemes), tokens, options })
}
