import { normalizeAppLocale } from '@content/locales'
import { readStoredString } from '../themes/stored-theme'
import { i18n } from './i18n'

const LANGUAGE_KEY = 'selectedLanguage'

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

/** English is shown if a pack is missing or unusable; the stored choice is kept. */
export async function showInterfaceLanguage(locale: string): Promise<void> {
  const isAvailable = await ensureLanguageResources(locale).catch(() => false)
  const shown = applyDocumentLanguage(isAvailable ? locale : 'en')
  // for the system's dialogs, which do with English
  window.api.setInterfaceLanguage(shown).catch(() => {})
  await i18n.changeLanguage(shown)
}

/** Empty until the writer has chosen. */
export const readChosenLanguage = () => readStoredString(LANGUAGE_KEY, '')

export function chooseInterfaceLanguage(locale: string): Promise<void> {
  localStorage.setItem(LANGUAGE_KEY, JSON.stringify(locale))
  return showInterfaceLanguage(locale)
}

/** Drops the loaded texts of a pack that was replaced or removed, also from the screen. */
export async function reloadLanguageResources(locale: string): Promise<void> {
  // `removeResourceBundle` would also drop the namespace that English needs.
  delete i18n.store.data[locale]
  if (locale === currentLanguage) await showInterfaceLanguage(locale)
}
