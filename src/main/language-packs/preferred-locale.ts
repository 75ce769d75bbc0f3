import { normalizeAppLocale } from '@content/locales'

/** The usable ones of the system's languages, the preferred one first, such as "de_CH". */
export function getSystemLocales(): string[] {
  // gettext's list of preferences, such as "de_CH:en_GB.UTF-8"; Intl knows only one locale.
  const listed = (process.env.LANGUAGE ?? '').split(':').map(name => name.replace(/[.@].*/, ''))
  const all = [...listed, Intl.DateTimeFormat().resolvedOptions().locale]
  return all.filter(normalizeAppLocale)
}

/** The interface language for the first of them, else English. */
export const getPreferredAppLocale = (): string => normalizeAppLocale(getSystemLocales()[0]) ?? 'en'
