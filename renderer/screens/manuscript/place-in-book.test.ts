import { expect, it } from 'vitest'
import { findParagraphs, pageOf, placeAt } from './place-in-book'

/** Pages of 100 px, each with these paragraphs, which are 25 px high. */
const layOut = (...pages: string[]) =>
  findParagraphs(
    {
      model: { format: { config: { pageHeightPx: 100 } } },
      pages: pages.map((paragraphs, index) => ({
        index,
        fragments: [...paragraphs].map((blockId, at) => ({
          kind: 'text',
          y: at * 25,
          block: { entryId: '7', attributes: { blockId } },
        })),
      })),
    } as never,
    0,
  )

it.each([
  ['the same pages', 2, ['abcd', 'defg', 'ghij'], 2],
  ['more text before it', 2.1, ['abcd', 'xyz', 'defg', 'ghij'], 3.1],
  ['larger type', 1.5, ['ab', 'cd', 'ef', 'gh', 'ij'], 2.25],
  ['its chapter gone', 1.5, ['xyz'], 1.5],
])('with %s, a reader stays where the text is', (_, page, pages, expected) => {
  const place = placeAt(page, layOut('abcd', 'defg', 'ghij'))
  expect(pageOf(place, layOut(...pages))).toBe(expected)
})
