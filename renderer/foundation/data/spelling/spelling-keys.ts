import { type Id, keysUnder } from '../keys-under'

export const spellingKeys = {
  harper: keysUnder<[projectId: Id]>('harper'),
  spellcheckLanguage: keysUnder('spellcheck', 'language'),
}
