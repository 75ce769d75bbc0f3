import { normalizeAppLocale } from '@content/locales'
import { i18n } from './i18n'

let currentLanguage = 'en'

/** The language that the page shows, in which dates and numbers are written, too. */
export const getCurrentLanguage = () => currentLanguage

/** Tells the document its language; anything unknown counts as English. */
export function applyDocumentLanguage(locale: string | null | undefined): string {
  currentLanguage = normalizeAppLocale(locale) ?? 'en'
  document.documentElement.lang = currentLanguage
  document.documentElement.dir = 'ltr'
  return currentLanguage
}

/** Loads the installed pack of a locale. False when there is none, or it cannot be used. */
export async function ensureLanguageResources(locale: string): Promise<boolean> {
  if (i18n.hasResourceBundle(locale, 'translation')) return true
  const pack = await window.api.getInstalledCommunityLanguageResources(locale)
  if (pack === null) return false
  i18n.addResourceBundle(locale, 'translation', pack.resources, true, true)
  return true
}
