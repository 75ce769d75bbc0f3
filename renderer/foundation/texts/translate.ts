import { useTranslation as useInstance } from 'react-i18next'
import { i18n } from './i18n'
import type { Translate } from './text-keys'

/** Looks a text up outside components; a component that shows it must follow the language itself. */
export const translate = ((key: string, values?: object) => i18n.t(key, { ...values })) as Translate

/** `t` for components, which are drawn again when the interface language changes. */
export function useTranslation() {
  const { t, i18n: instance } = useInstance(undefined, { i18n })
  return { t: t as Translate, language: instance.language }
}
