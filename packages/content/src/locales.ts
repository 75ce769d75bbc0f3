export const SAFE_LOCALE_PATTERN = /^[a-z]{2,3}(?:-[a-z0-9]{2,8}){0,3}$/

const localeAliasMap: Readonly<Record<string, string>> = {
  en: 'en',
  'en-us': 'en',
  'en-gb': 'en',
  'en-au': 'en',
}

const lowerCaseTag = (locale: string) => locale.trim().replaceAll('_', '-').toLowerCase()

/** The locale as packs and folders are named after it, or null when it is no safe name. */
export function normalizeLocaleCode(locale: string | null | undefined): string | null {
  const tag = lowerCaseTag(locale ?? '')
  return SAFE_LOCALE_PATTERN.test(tag) ? tag : null
}

/** The interface language that serves a system or stored locale. */
export function normalizeAppLocale(locale: string | null | undefined): string | undefined {
  const tag = lowerCaseTag(locale ?? '')
  const alias = localeAliasMap[tag]
  if (alias) return alias
  if (tag.startsWith('en-')) return 'en'
  return normalizeLocaleCode(tag) ?? undefined
}
