export type SpellcheckLanguage = {
  readonly code: string
  readonly name: string
  readonly nativeName: string
  /** The code that the speller knows the language by. */
  readonly shellCode: string
}

const language = (code: string, name: string, nativeName = name): SpellcheckLanguage => ({
  code,
  name,
  nativeName,
  shellCode: code,
})

export const AVAILABLE_LANGUAGES: readonly SpellcheckLanguage[] = [
  language('en-US', 'English (US)'),
  language('en-GB', 'English (UK)'),
  language('es', 'Spanish', 'Español'),
  language('es-AR', 'Spanish (Argentina)', 'Español (Argentina)'),
  language('fr', 'French', 'Français'),
  language('de', 'German', 'Deutsch'),
  language('de-CH', 'German (Switzerland)', 'Deutsch (Schweiz)'),
  language('it', 'Italian', 'Italiano'),
  language('pt', 'Portuguese', 'Português'),
  language('nb', 'Norwegian Bokmål', 'Norsk bokmål'),
]

export const FALLBACK_SPELLCHECK_LANGUAGE = 'en-US'

const ALIASES = new Map([
  ['en', 'en-us'],
  ['en-uk', 'en-gb'],
  ['nb-no', 'nb'],
  ['no', 'nb'],
])

export const normalizeLanguageCode = (code: string) =>
  code.trim().replaceAll('_', '-').toLowerCase()

/** The code of the dictionary that a request means; null when there is none for it. */
export function resolveSpellCheckLanguage(request: string): string | null {
  const normalized = normalizeLanguageCode(request)
  const wanted = ALIASES.get(normalized) ?? normalized
  return AVAILABLE_LANGUAGES.find(({ code }) => code.toLowerCase() === wanted)?.code ?? null
}

/** A text whose language is unknown is taken for English. */
export const isEnglishLanguage = (tag: string | null | undefined) =>
  /^(en(-.*)?)?$/.test(normalizeLanguageCode(tag ?? ''))
