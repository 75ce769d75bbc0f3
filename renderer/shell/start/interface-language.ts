import { i18n } from '@pages/foundation/texts/i18n'
import {
  applyDocumentLanguage,
  ensureLanguageResources,
} from '@pages/foundation/texts/interface-language'
import { readStoredString } from '@pages/foundation/themes/stored-theme'
import { timedStep } from './startup-log'

const LANGUAGE_KEY = 'selectedLanguage'

/**
 * Settles the language before anything is drawn. What is stored afterwards is the language in use, so
 * that the next start doesn't look for a missing pack again.
 */
export async function settleInterfaceLanguage(): Promise<void> {
  const wanted = await timedStep('Read stored language', () => readStoredString(LANGUAGE_KEY, 'en'))
  const isAvailable = await timedStep(
    'Load preferred language resources',
    () => wanted === 'en' || ensureLanguageResources(wanted).catch(() => false),
  )
  const language = isAvailable ? wanted : 'en'
  localStorage.setItem(LANGUAGE_KEY, JSON.stringify(language))
  applyDocumentLanguage(language)
  await timedStep('Change application language', () => i18n.changeLanguage(language))
}
