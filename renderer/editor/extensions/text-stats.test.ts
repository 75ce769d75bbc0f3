// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { openEditor } from '../testing/open-editor'
import { countTextBetween } from './text-stats'

it.each([
  [['One two.', 'Three'], { words: 3, characters: 14 }],
  [['  '], { words: 0, characters: 0 }],
  // an accent of its own, a family and a flag are one character each
  [['Cafe\u0301 👩‍👧 🇫🇷'], { words: 1, characters: 8 }],
])('counts the words and characters of %j as a writer does', (blocks, expected) => {
  const { doc } = openEditor(blocks).state
  expect(countTextBetween(doc, 0, doc.content.size)).toEqual(expected)
})
