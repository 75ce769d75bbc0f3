import { expect, it } from 'vitest'
import { packageDocument } from './epub-documents'

it.each([
  ['fa', true],
  ['ur', true],
  ['he', true],
  ['el', false],
])('a reader turns the pages of a book in "%s" as its letters run', (language, isFromRight) => {
  const book = { title: 'Tides', author: 'Ada', language, updatedAt: new Date() }
  expect(packageDocument(book, []).includes('page-progression-direction="rtl"')).toBe(isFromRight)
})
