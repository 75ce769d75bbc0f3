import { firstFree } from '@shared/utils/first-free'
import type { CustomTheme } from '@themes/theme/appearance'
import { BUNDLED_THEME_IDS } from '@themes/theme/built-in-themes'
import { parseThemeFile, type ThemeFile } from '@themes/theme/theme-file'

type ThemeSlugs = readonly Pick<CustomTheme, 'slug'>[]

/** The slug, or the first numbered one that no other theme has. A name in another script, such as “Ночь”, gives none. */
export function uniqueThemeSlug(wanted: string, customThemes: ThemeSlugs): string {
  const slug = wanted || 'theme'
  const taken = new Set<string>([...customThemes.map(theme => theme.slug), ...BUNDLED_THEME_IDS])
  return firstFree(
    slug,
    slug => taken.has(slug),
    number => `${slug}-${number}`,
  )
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
