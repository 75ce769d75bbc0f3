import { useSyncExternalStore } from 'react'
import { i18n } from './i18n'
import type { Translate } from './text-keys'

/** Texts without values in the language that the page shows. A screen that opens asks for a hundred of them. */
const plainTexts = new Map<string, string>()

/** Looks a text up outside components; a component that shows it must follow the language itself. */
export const translate = ((key: string, values?: object) => {
  if (values) return i18n.t(key, { ...values })
  const known = plainTexts.get(key)
  if (known !== undefined) return known
  const text = i18n.t(key, {})
  plainTexts.set(key, text)
  return text
}) as Translate

/** A new `t` for each language, so that memoized values that depend on it are recomputed. */
const readLanguage = () => ({
  t: ((key: string, values?: object) => translate(key as never, values as never)) as Translate,
  language: i18n.language,
})

let current = readLanguage()
i18n.on('languageChanged', () => {
  plainTexts.clear()
  current = readLanguage()
})

function followLanguage(onChange: () => void) {
  i18n.on('languageChanged', onChange)
  return () => i18n.off('languageChanged', onChange)
}

/**
 * `t` for components, which rerender when the interface language changes. Cheap, since long lists use it in every
 * row.
 */
export const useTranslation = () => useSyncExternalStore(followLanguage, () => current)
