import { normalizeLanguageCode } from '@shared/spelling/languages'

/** An ending, and the forms of a word that has it. The first rule that matches decides. */
type Rule = readonly [ending: RegExp, forms: (word: string) => string[]]

const ANY = /$/
const none = () => []
const add =
  (...endings: string[]) =>
  (word: string) =>
    endings.map(ending => word + ending)
const replaceLast = (ending: string) => (word: string) => [word.slice(0, -1) + ending]

const RULES: Readonly<Record<string, readonly Rule[]>> = {
  en: [
    [/['’ʼ]/, none],
    [/s$/i, add("'s", '’s', "'", '’')],
    [ANY, add("'s", '’s')],
  ],
  fr: [
    [/[sxz]$/i, none],
    [ANY, add('s')],
  ],
  de: [
    [/([sßzx]|ce)$/i, add("'", '’')],
    [ANY, add('s')],
  ],
  it: [
    [/[cg]o$/i, none],
    [/[oe]$/i, replaceLast('i')],
    [/a$/i, replaceLast('e')],
  ],
  nb: [
    [/[sxz]$/i, add("'", '’')],
    [ANY, add('s')],
  ],
  pt: [
    [/ão$/i, none],
    [/m$/i, replaceLast('ns')],
    [/l$/i, replaceLast('is')],
    [/[rzn]$/i, add('es')],
    [/[aeiouáéíóúâêôãõ]$/i, add('s')],
  ],
  es: [
    [/z$/i, replaceLast('ces')],
    [/[aeiouáéíóúü]$/i, add('s')],
    [/s$/i, none],
    [ANY, add('es')],
  ],
}

const POSSESSIVE = /(?<=\p{L})['’ʼ]s$/iu
/** "d’Arin", "quell’Arin" */
const ELISION = /^\p{L}{1,6}['’ʼ](?=\p{Lu})/u

/**
 * Each word of the writer's or of a full name with its forms, also without its possessive or elision, and the sides of
 * its hyphens.
 */
export function formsOf(entry: string, language: string): string[] {
  const rules = RULES[normalizeLanguageCode(language).split('-')[0]!] ?? []
  const words = entry
    .split(/\s+/)
    .flatMap(word => [word, word.replace(POSSESSIVE, ''), word.replace(ELISION, '')])
  const forms = words.flatMap(word => [
    word,
    ...(rules.find(([ending]) => ending.test(word))?.[1](word) ?? []),
  ])
  const entries = [...forms, ...forms.flatMap(form => form.split(/[-\u2010\u2011]/))]
  return [...new Set(entries)].filter(Boolean)
}

/** What the speller accepts for a word that the writer has added: its forms, also in lower case. */
export function getSpellCheckerDictionaryEntries(entry: string, language: string): string[] {
  const forms = formsOf(entry, language)
  return [...new Set([...forms, ...forms.map(form => form.toLowerCase())])]
}
