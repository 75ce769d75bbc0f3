import { spelledWords } from '@shared/spelling/spelled-words'
import { stripSoftHyphens } from '@shared/typography/soft-hyphen'
import hunspellAsm, { type Hunspell } from 'hunspell-asm'
import { simplerWords } from './simpler-words'
import { isSpanishDiminutive } from './spanish-diminutives'
import type { Speller, Vocabulary } from './speller'
import { type Dictionary, readAddedWords, readDictionary, readFirstNames } from './spelling-files'
import { formsOf, getSpellCheckerDictionaryEntries } from './word-forms'

const MAX_SUGGESTIONS = 5

/** The letters that the dictionaries use. */
const plain = (word: string) => stripSoftHyphens(word).replace(/[’ʼ]/g, "'").normalize('NFC')

type Loaded = {
  readonly language: string
  readonly hunspell: Hunspell
  readonly added: Set<string>
  /** Those of `added` that are the writer's. */
  readonly ownWords: ReadonlySet<string>
}

/** Works on the calling thread, and a suggestion can take a second: the program runs it in a worker. */
export function createHunspellSpeller(): Speller {
  let loaded: Loaded | undefined
  const current = () => {
    if (!loaded) throw new Error('No dictionary is loaded')
    return loaded
  }
  const isRight = (word: string): boolean => {
    const { hunspell, added, language } = current()
    return (
      hunspell.spell(word) ||
      // Hunspell adds no word that its dictionary forbids, or has only as a part of others
      added.has(word) ||
      added.has(word.toLowerCase()) ||
      simplerWords(word, language).some(isRight) ||
      (language.startsWith('es') && isSpanishDiminutive(word, hunspell.spell))
    )
  }
  return {
    async load(vocabulary) {
      const { language } = vocabulary
      const ownWords = ownWordsOf(vocabulary)
      // Hunspell's removeWord would make a real word wrong
      if (loaded?.language !== language || [...loaded.ownWords].some(word => !ownWords.has(word))) {
        const dictionary = await readDictionary(language)
        // two at once would take twice the memory
        loaded?.hunspell.dispose()
        loaded = undefined
        loaded = await openDictionary(language, dictionary)
      }
      addWords(loaded, ownWords)
      loaded = { ...loaded, ownWords }
    },
    findMisspelled: async words => words.filter(word => !isRight(plain(word))),
    async suggest(word) {
      const apostrophe = word.includes('’') ? '’' : "'"
      const suggestions = current().hunspell.suggest(plain(word)).slice(0, MAX_SUGGESTIONS)
      return suggestions.map(each => each.replace(/['’]/g, apostrophe))
    },
  }
}

let factory: ReturnType<typeof hunspellAsm.loadModule> | undefined

async function openDictionary(language: string, { aff, dic }: Dictionary): Promise<Loaded> {
  factory ??= hunspellAsm.loadModule({ timeout: 30_000 })
  const { mountBuffer, create, unmount } = await factory
  const files = [mountBuffer(aff), mountBuffer(dic)] as const
  const hunspell = create(...files)
  for (const file of files) unmount(file)
  const loaded = { hunspell, language, added: new Set<string>(), ownWords: new Set<string>() }
  for (const entry of readAddedWords(language)) {
    const [word = '', like] = entry.split('/')
    addWords(loaded, [word])
    if (like) hunspell.addWordWithAffix(word, like)
  }
  addWords(
    loaded,
    readFirstNames().flatMap(name => formsOf(name, language)),
  )
  return loaded
}

/** In lower case, a name is a mistake, but not a word that the writer has added. */
function ownWordsOf({ language, customWords, names }: Vocabulary): ReadonlySet<string> {
  const wordsOfNames = names.flatMap(spelledWords).map(({ word }) => word)
  return new Set([
    ...customWords.flatMap(word => getSpellCheckerDictionaryEntries(word, language)),
    ...wordsOfNames.flatMap(word => formsOf(word, language)),
  ])
}

function addWords({ hunspell, added }: Loaded, words: Iterable<string>) {
  for (const word of [...words].map(plain)) {
    if (!added.has(word)) hunspell.addWord(word)
    added.add(word)
  }
}
