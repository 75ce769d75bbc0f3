// @vitest-environment happy-dom

import { wordsInNotices } from '@pages/foundation/saves/unsaved-words-notice'
import { expect, test } from 'vitest'
import { offerTypingOfAnotherBook, restoreTyping, storeTyping } from './stored-typing'
import { discardTyping, restoreTypingFor, typedForTexts } from './typed-ahead'

const typed = [{ path: '/segments/12', typed: ['High water'] }]

test('words for a text that never loaded come back once, and in another book as a notice', () => {
  restoreTypingFor('/segments/12', ['High water'])
  storeTyping()
  discardTyping('/segments/12')
  restoreTyping()
  expect(typedForTexts()).toEqual(typed)

  offerTypingOfAnotherBook()
  expect(typedForTexts()).toEqual([])
  expect(wordsInNotices()).toEqual(['High water'])
  storeTyping()
  restoreTyping()
  expect(typedForTexts()).toEqual([])
})
