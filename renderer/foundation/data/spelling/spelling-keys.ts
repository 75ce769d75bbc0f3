import { type Id, keysUnder } from '../keys-under'

export const spellingKeys = {
  harper: keysUnder<[projectId: Id]>('harper'),
  spellcheck: keysUnder('spellcheck'),
  spellcheckLanguage: keysUnder('spellcheck', 'language'),
  spellcheckEnabled: keysUnder('spellcheck', 'enabled'),
  customDictionary: keysUnder('spellcheck', 'dictionary'),
  suggestions: keysUnder<[word: string]>('spellcheck', 'suggestions'),
}
