import { useSyncExternalStore } from 'react'
import { i18n } from './i18n'
import type { Translate } from './text-keys'

/** Looks a text up outside components; a component that shows it must follow the language itself. */
export const translate = ((key: string, values?: object) => i18n.t(key, { ...values })) as Translate

/** A new `t` for each language, so that whatever was made with the old one is made again. */
const readLanguage = () => ({
  t: ((key: string, values?: object) => translate(key as never, values as never)) as Translate,
  language: i18n.language,
})

let current = readLanguage()
i18n.on('languageChanged', () => {
  current = readLanguage()
})

function followLanguage(onChange: () => void) {
  i18n.on('languageChanged', onChange)
  return () => i18n.off('languageChanged', onChange)
}

/**
 * `t` for components, which are drawn again when the interface language changes. Long lists ask for it in
 * every row, so it costs next to nothing.
 */
export const useTranslation = () => useSyncExternalStore(followLanguage, () => current)
