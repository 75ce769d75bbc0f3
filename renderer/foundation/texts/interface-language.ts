import { normalizeAppLocale } from '@content/locales'
import { isRecord } from '@shared/utils/is-record'
import { readStoredString } from '../themes/stored-theme'
import { i18n } from './i18n'

const LANGUAGE_KEY = 'selectedLanguage'

let currentLanguage = 'en'

/** The language that the page shows, in which numbers are written, too. */
export const getCurrentLanguage = () => currentLanguage

/** The days of a British computer are written “24 December”. */
export function getDateLocale(): string {
  const { region } = (globalThis as { api?: { region?: string } }).api ?? {}
  return new Intl.Locale(currentLanguage, { region }).toString()
}

/** Tells the document its language; anything unknown counts as English. */
export function applyDocumentLanguage(locale: string | null | undefined): string {
  currentLanguage = normalizeAppLocale(locale) ?? 'en'
  document.documentElement.lang = currentLanguage
  document.documentElement.dir = 'ltr'
  return currentLanguage
}

type Texts = Readonly<Record<string, unknown>>

/** A text with a number takes its general form where the pack lacks one: i18next would take English. */
export function withAllPluralForms(group: Texts, forms: readonly string[]): Texts {
  const entries = Object.entries(group)
  const general = entries.flatMap(([name, text]) =>
    name.endsWith('_other') ? forms.map(form => [name.replace(/other$/, form), text]) : [],
  )
  const own = entries.map(([name, text]) => [
    name,
    isRecord(text) ? withAllPluralForms(text, forms) : text,
  ])
  return Object.fromEntries([...general, ...own])
}

/** Loads the installed pack of a locale. False when there is none, or it cannot be used. */
export async function ensureLanguageResources(locale: string): Promise<boolean> {
  if (i18n.hasResourceBundle(locale, 'translation')) return true
  const pack = await window.api.getInstalledCommunityLanguageResources(locale)
  if (pack === null) return false
  const { pluralCategories } = new Intl.PluralRules(locale).resolvedOptions()
  const texts = withAllPluralForms(pack.resources, pluralCategories)
  i18n.addResourceBundle(locale, 'translation', texts, true, true)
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
