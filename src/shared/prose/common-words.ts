import { normalizeLanguageCode } from '../spelling/languages'
import { wordSet } from './words-and-sentences'

export const COMMON_ENGLISH_WORDS = wordSet(
  'the and to of a in that is it for with as was on be at by from this you',
)

const COMMON_WORDS_BY_LANGUAGE: Readonly<Record<string, ReadonlySet<string>>> = {
  es: wordSet('de la que el en y a los del se las por un para con no una su al lo'),
  fr: wordSet('de la le et les des en un une que pour dans qui sur pas plus au du ce se'),
  de: wordSet('der die und in den von zu das mit sich des auf für ist im dem nicht ein eine als'),
  it: wordSet('di e che il la a per in un del le si con non una su da al dei come'),
  pt: wordSet('de a o que e do da em um para com nao uma os no se na por mais as'),
  nb: wordSet('og i det som pa en til av er for med den ikke han et at de var seg om'),
  nl: wordSet('de van het een en in is op dat te voor met als zijn maar aan die niet om hij'),
  sk: wordSet('a v sa je na že s do to pre ako som si po za ale už len ho mu'),
  ru: wordSet('и в не на я что тот быть с а весь это как она по но они к у ты'),
}

/** The twenty most common words of a language; those of English for one that we do not know. */
export const getCommonWordsForLanguage = (tag: string | null) =>
  COMMON_WORDS_BY_LANGUAGE[normalizeLanguageCode(tag ?? '').split('-')[0]!] ?? COMMON_ENGLISH_WORDS
