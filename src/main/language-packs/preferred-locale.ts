import { normalizeAppLocale } from '@content/locales'

/** The first of the system's languages that gives a usable locale code, else English. */
export function getPreferredAppLocale(): string {
  // gettext's list of preferences, such as "de_CH:en_GB.UTF-8"; Intl knows only one locale.
  const listed = (process.env.LANGUAGE ?? '').split(':').map(name => name.replace(/[.@].*/, ''))
  const preferred = [...listed, Intl.DateTimeFormat().resolvedOptions().locale]
  return preferred.map(normalizeAppLocale).find(Boolean) ?? 'en'
}
