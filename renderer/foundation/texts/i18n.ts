import { englishTexts } from '@content/english/texts'
import { APP_NAME, SUPPORT_EMAIL } from '@content/product'
import i18next from 'i18next'

/** The one translation instance of a page. English is built in, packs are added as they are needed. */
export const i18n = i18next.createInstance()

void i18n.init({
  resources: { en: { translation: englishTexts } },
  lng: 'en',
  fallbackLng: 'en',
  // Packs are stored under lower-case locales; "pt-BR" would miss the texts of "pt-br".
  lowerCaseLng: true,
  initAsync: false,
  nsSeparator: false,
  returnEmptyString: false,
  returnNull: false,
  interpolation: {
    // Texts are shown as text, never as markup, so escaping would only show up on screen.
    escapeValue: false,
    defaultVariables: { appName: APP_NAME, supportEmail: SUPPORT_EMAIL ?? '' },
  },
})

const numberFormats = new Map<string, Intl.NumberFormat>()

/**
 * i18next creates a new `Intl.NumberFormat` for each count, which is slow on a screen full of them.
 * @workaround i18next 26.7.2
 */
i18n.services.formatter?.add('number', (value: number, language = 'en') => {
  const format = numberFormats.get(language) ?? new Intl.NumberFormat(language)
  numberFormats.set(language, format)
  return format.format(value)
})
