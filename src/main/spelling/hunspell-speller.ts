import { stripSoftHyphens } from '@shared/typography/soft-hyphen'
import hunspellAsm, { type Hunspell } from 'hunspell-asm'
import { FIRST_NAMES } from './first-names'
import { isGermanCompound } from './german-compounds'
import { isGermanVerb } from './german-verbs'
import { GERMAN_WORDS } from './german-words'
import { missingWords } from './missing-words'
import { simplerWords } from './simpler-words'
import { isSpanishDiminutive } from './spanish-diminutives'
import type { Speller, Vocabulary } from './speller'
import { getSpellCheckerDictionaryEntries } from './word-forms'

const MAX_SUGGESTIONS = 5

/** The letters that the dictionaries use. */
const plain = (word: string) => stripSoftHyphens(word).replace(/[’ʼ]/g, "'").normalize('NFC')

/** Works on the calling thread, and a suggestion can take a second: the program runs it in a worker. */
export function createHunspellSpeller(): Speller {
  let loaded: { readonly hunspell: Hunspell; readonly language: string } | undefined
  const current = () => {
    if (!loaded) throw new Error('No dictionary is loaded')
    return loaded
  }
  const isRight = (word: string): boolean => {
    const { hunspell, language } = current()
    if (hunspell.spell(word) || simplerWords(word, language).some(isRight)) return true
    if (language.startsWith('es')) return isSpanishDiminutive(word, hunspell.spell)
    return (
      language.startsWith('de') &&
      (isGermanCompound(word, hunspell.spell) || isGermanVerb(word, hunspell.spell))
    )
  }
  return {
    // always built anew: Hunspell's removeWord would make a real word wrong
    async load(vocabulary) {
      const hunspell = await buildHunspell(vocabulary)
      loaded?.hunspell.dispose()
      loaded = { hunspell, language: vocabulary.language }
    },
    findMisspelled: async words => words.filter(word => !isRight(plain(word))),
    async suggest(word) {
      const { hunspell, language } = current()
      const found = hunspell.suggest(plain(word))
      const suggestions = language === 'de-CH' ? found.map(each => each.replace(/ß/g, 'ss')) : found
      const apostrophe = word.includes('’') ? '’' : "'"
      return suggestions.slice(0, MAX_SUGGESTIONS).map(each => each.replace(/['’]/g, apostrophe))
    },
  }
}

let factory: ReturnType<typeof hunspellAsm.loadModule> | undefined

async function buildHunspell({ language, customWords }: Vocabulary): Promise<Hunspell> {
  const name = language === 'en-GB' ? 'en-gb' : language.slice(0, 2)
  const dictionary = await import(/* @vite-ignore */ `dictionary-${name}`)
  const { aff, dic } = dictionary.default as Record<'aff' | 'dic', Uint8Array>
  factory ??= hunspellAsm.loadModule({ timeout: 30_000 })
  const { mountBuffer, create, unmount } = await factory
  const files = [mountBuffer(aff), mountBuffer(dic)] as const
  const hunspell = create(...files)
  for (const file of files) unmount(file)
  const formsOf = (word: string) => getSpellCheckerDictionaryEntries(word, language)
  // in lower case, a name is a mistake
  const names = FIRST_NAMES.flatMap(formsOf).filter(form => form !== form.toLowerCase())
  const words = [...missingWords(language), ...names, ...customWords.flatMap(formsOf)]
  for (const word of new Set(words.map(plain))) hunspell.addWord(word)
  if (language.startsWith('de')) {
    for (const [known, words] of Object.entries(GERMAN_WORDS)) {
      for (const word of words.trim().split(/\s+/)) hunspell.addWordWithAffix(word, known)
    }
  }
  return hunspell
}
