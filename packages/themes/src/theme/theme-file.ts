import { readRecord } from './read-record'
import { assertValidThemeSlug, slugifyThemeName } from './theme-names'
import { parseThemeOptions, type ThemeOptions } from './theme-options'
import { parseThemeTokens, type ThemeTokens } from './theme-tokens'

const FILE_VERSION = 10

/** What writers exchange: a theme as a JSON file. */
export type ThemeFile = {
  readonly larkspineThemeVersion: typeof FILE_VERSION
  readonly name: string
  readonly slug: string
  readonly tokens: ThemeTokens
  readonly options: ThemeOptions
}

type Theme = Omit<ThemeFile, 'larkspineThemeVersion'>

const filled = (value: unknown) =>
  typeof value === 'string' && value.trim() !== '' ? value.trim() : undefined

/** Reads a file of any version so far; what older ones lack is worked out. */
export function parseThemeFile(value: unknown): ThemeFile {
  // A file holds the record itself, never the text of one.
  const file = readRecord(
    typeof value === 'string' ? null : value,
    'Theme file must contain an object.',
  )
  const version = file.larkspineThemeVersion
  const isKnownVersion = Number.isInteger(version) && Number(version) >= 1 && Number(version) <= 10
  if (!isKnownVersion) throw new Error('Unsupported Larkspine theme file version.')
  const name = filled(file.name)
  if (!name) throw new Error('Theme file must include a name.')
  const slug = slugifyThemeName(filled(file.slug) ?? name)
  assertValidThemeSlug(slug)
  return createThemeFile({
    name,
    slug,
    tokens: parseThemeTokens(file.tokens),
    options: parseThemeOptions(file.options),
  })
}

/** The record that a theme file holds, its members in the order of the file. */
export function createThemeFile({ name, slug, tokens, options }: Theme): ThemeFile {
  return { larkspineThemeVersion: FILE_VERSION, name, slug, tokens, options }
}
