export const SOFT_HYPHEN = '\u00ad'

const HYPHENATION_CACHE_LIMIT = 50_000
const HYPHENATION_MIN_WORD_LENGTH = 10

/** Each set of patterns loads when it is first needed: together they are a megabyte. */
const HYPHENATION_LANGUAGES = {
  de: () => import('hyphen/de'),
  en: () => import('hyphen/en-us'),
  'en-gb': () => import('hyphen/en-gb'),
  'en-us': () => import('hyphen/en-us'),
  es: () => import('hyphen/es'),
  fr: () => import('hyphen/fr'),
  it: () => import('hyphen/it'),
  nb: () => import('hyphen/nb'),
  nl: () => import('hyphen/nl'),
  pt: () => import('hyphen/pt'),
  ru: () => import('hyphen/ru'),
  sk: () => import('hyphen/sk'),
}

type HyphenationLocale = keyof typeof HYPHENATION_LANGUAGES

const ADDRESS =
  /(?:https?:\/\/|www\.)[^\s<>"']+|(?<![\p{L}\p{M}\p{N}._%+-])[\p{L}\p{M}\p{N}._%+-]+@[\p{L}\p{M}\p{N}.-]+\.[\p{L}\p{M}]{2,}/iu
const WORD = /[\p{L}\p{M}]+(?:['’][\p{L}\p{M}]+)?/u
const ADDRESS_OR_WORD = new RegExp(`(${ADDRESS.source})|${WORD.source}`, 'giu')

/** By language and word, least recently used first. */
const hyphenationCache = new Map<string, string>()

export type Hyphenator = {
  readonly locale: HyphenationLocale
  /** Soft hyphens in long lower-case words; names and addresses stay whole. */
  readonly hyphenateText: (text: string) => string
  /** Soft hyphens wherever the patterns allow one. */
  readonly hyphenateWholeText: (text: string) => string
}

export function resolveHyphenationLocale(tag: string | null | undefined): HyphenationLocale {
  const normalized = (tag ?? '').trim().toLowerCase().replaceAll('_', '-')
  const known = [normalized, normalized.split('-')[0]!].find(key =>
    Object.hasOwn(HYPHENATION_LANGUAGES, key),
  )
  return (known ?? 'en') as HyphenationLocale
}

/** A text that holds a soft hyphen of the writer's own is left as it is. */
export async function loadHyphenator(tag: string | undefined): Promise<Hyphenator> {
  const locale = resolveHyphenationLocale(tag)
  const { hyphenateSync } = (await HYPHENATION_LANGUAGES[locale]()).default
  const hyphenateWord = (word: string, address?: string) =>
    address || !isHyphenatableWord(word)
      ? word
      : cached(`${locale}\u001f${word}`, () => hyphenateSync(word))
  return {
    locale,
    hyphenateText: text =>
      text.includes(SOFT_HYPHEN) ? text : text.replace(ADDRESS_OR_WORD, hyphenateWord),
    hyphenateWholeText: text => (text.includes(SOFT_HYPHEN) ? text : hyphenateSync(text)),
  }
}

export const stripSoftHyphens = (text: string) => text.replaceAll(SOFT_HYPHEN, '')

const isHyphenatableWord = (word: string) =>
  word.length >= HYPHENATION_MIN_WORD_LENGTH && word === word.toLowerCase()

function cached(key: string, compute: () => string): string {
  const value = hyphenationCache.get(key) ?? compute()
  hyphenationCache.delete(key)
  hyphenationCache.set(key, value)
  if (hyphenationCache.size > HYPHENATION_CACHE_LIMIT)
    hyphenationCache.delete(hyphenationCache.keys().next().value!)
  return value
}
