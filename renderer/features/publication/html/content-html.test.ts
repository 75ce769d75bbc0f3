// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { joinDashes } from './content-html'

// Each row pairs a text with the contents of the elements expected in it, in document order. An
// empty list means that no element may be added.
test.each([
  ['—Sí —dijo Ana—, claro. El viejo —¿quién?— calló.', ['—dijo', 'Ana—', '—¿quién?—']],
  ['“Wait—” Rain—and wind—fell — at last.', ['Wait—']],
  ['“他走了——”风停了——他说。', []],
])('browsers keep the dashes of %j with their words', (words, kept) => {
  const container = document.createElement('div')
  container.append(words)
  joinDashes(container)
  expect(container.textContent).toBe(words)
  expect([...container.children].map(span => span.textContent)).toEqual(kept)
})
