import hunspellAsm, { type Hunspell } from 'hunspell-asm'
import type { Speller, Vocabulary } from './speller'
import { getSpellCheckerDictionaryEntries } from './word-forms'

const MAX_SUGGESTIONS = 5
/** A French or Italian article that leans on a name: d'Arin, dell'Arin. */
const ELIDED_ARTICLE = /^\p{L}{1,6}'(?=\p{Lu})/u

const withPlainApostrophes = (word: string) => word.replace(/[’ʼ]/g, "'").normalize('NFC')

/** Works on the calling thread, and a suggestion can take a second: the program runs it in a worker. */
export function createHunspellSpeller(): Speller {
  let loaded: { readonly hunspell: Hunspell; readonly elides: boolean } | undefined
  const current = () => {
    if (!loaded) throw new Error('No dictionary is loaded')
    return loaded
  }
  const isRight = (word: string) => {
    const { hunspell, elides } = current()
    return hunspell.spell(word) || (elides && hunspell.spell(word.replace(ELIDED_ARTICLE, '')))
  }
  return {
    // always built anew: Hunspell's removeWord would make a real word wrong
    async load(vocabulary) {
      const hunspell = await buildHunspell(vocabulary)
      loaded?.hunspell.dispose()
      loaded = { hunspell, elides: ['fr', 'it'].includes(vocabulary.language) }
    },
    findMisspelled: async words => words.filter(word => !isRight(withPlainApostrophes(word))),
    async suggest(word) {
      const suggestions = current().hunspell.suggest(withPlainApostrophes(word))
      const apostrophe = word.includes('’') ? '’' : "'"
      return suggestions.slice(0, MAX_SUGGESTIONS).map(each => each.replace(/['’]/g, apostrophe))
    },
  }
}

let factory: ReturnType<typeof hunspellAsm.loadModule> | undefined

async function buildHunspell({ language, customWords }: Vocabulary): Promise<Hunspell> {
  const name = language === 'en-US' ? 'en' : language.toLowerCase()
  const dictionary = await import(/* @vite-ignore */ `dictionary-${name}`)
  const { aff, dic } = dictionary.default as Record<'aff' | 'dic', Uint8Array>
  factory ??= hunspellAsm.loadModule({ timeout: 30_000 })
  const { mountBuffer, create, unmount } = await factory
  const files = [mountBuffer(aff), mountBuffer(dic)] as const
  const hunspell = create(...files)
  for (const file of files) unmount(file)
  for (const word of customWords) {
    for (const entry of getSpellCheckerDictionaryEntries(word, language))
      hunspell.addWord(withPlainApostrophes(entry))
  }
  return hunspell
}
