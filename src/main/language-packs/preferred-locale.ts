import { normalizeAppLocale } from '@content/locales'

/** The first usable one of the system's languages, such as "de_CH". */
export function getSystemLocale(): string | undefined {
  // gettext's list of preferences, such as "de_CH:en_GB.UTF-8"; Intl knows only one locale.
  const listed = (process.env.LANGUAGE ?? '').split(':').map(name => name.replace(/[.@].*/, ''))
  return [...listed, Intl.DateTimeFormat().resolvedOptions().locale].find(normalizeAppLocale)
}

/** The interface language for it, else English. */
export const getPreferredAppLocale = (): string => normalizeAppLocale(getSystemLocale()) ?? 'en'
