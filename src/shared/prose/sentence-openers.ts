import { languageRow } from '../languages/language-table'
import { firstWord, wordSet, wordSpans } from './words-and-sentences'

export const OPENER_CATEGORIES = [
  'dialogue',
  'pronoun',
  'article',
  'conjunction',
  'preposition',
  'adverb',
  'properNoun',
  'other',
] as const

export type OpenerCategory = (typeof OPENER_CATEGORIES)[number]

export const OPENER_WORDS: readonly (readonly [OpenerCategory, ReadonlySet<string>])[] = [
  [
    'pronoun',
    wordSet(
      'i me my mine we us our you your he him his she her it its they them their this that these those',
    ),
  ],
  ['article', wordSet('a an the')],
  ['conjunction', wordSet('and but or nor for so yet although because since unless while')],
  [
    'preposition',
    wordSet(
      'about above across after against around at before behind beneath beside between by down from in inside into near of off on over through to under with without',
    ),
  ],
  [
    'adverb',
    wordSet(
      'again almost already always finally here never not now often once only quickly quietly slowly sometimes soon then there today tomorrow too when where why',
    ),
  ],
]

const PROPER_NOUN_EXCLUSIONS = new Set([
  ...languageRow('en')!.words,
  ...wordSet(
    'actually although another can despite did finally frustrated genius her how is like looked maybe more no nothing now of often right riveting rose she so somehow still strength tattered then they tonight two was well what why',
  ),
])

const QUOTATION_MARK = /^["'“”‘’«»‹›„‟〝〞〟]/
const CAPITAL = /^\p{Lu}/u

/** The words that stand capitalised inside some sentence, in lower case. */
export const findProperNounCandidates = (sentences: readonly string[]): ReadonlySet<string> =>
  new Set(
    sentences
      .flatMap(sentence => wordSpans(sentence).slice(1))
      .filter(({ text }) => CAPITAL.test(text))
      .map(({ text }) => text.toLowerCase())
      .filter(word => !PROPER_NOUN_EXCLUSIONS.has(word)),
  )

export function classifySentenceOpener(
  sentence: string,
  candidates: ReadonlySet<string>,
): OpenerCategory {
  if (QUOTATION_MARK.test(sentence.trim())) return 'dialogue'
  const first = firstWord(sentence)
  const word = first.toLowerCase()
  const listed = OPENER_WORDS.find(([, words]) => words.has(word))
  if (listed) return listed[0]
  if (word.endsWith('ly')) return 'adverb'
  return CAPITAL.test(first) && candidates.has(word) ? 'properNoun' : 'other'
}
