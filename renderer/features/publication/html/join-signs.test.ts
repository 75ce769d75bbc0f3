// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { joinSigns } from './join-signs'

// The second list holds the contents of the added spans, in order. The last row shows a note mark
// joined to the full stop before it, and code left alone.
test.each([
  ['—Sí —dijo Ana—, claro. El viejo —¿quién?— calló.', ['—dijo', 'Ana—', '—¿', '?—']],
  ['—Ναι —είπε η <em>Άννα</em>—.', ['—είπε', 'Άννα—']],
  ['“Don’t—” Rain—and wind fell — at last.', ['Don’t—', 'Rain—']],
  ['“他走了——”风停了——他说。', ['了——', '了——']],
  ['It rained.<sup>[4]</sup> <code>a—b</code>', ['.[4]']],
])('no line parts the signs of %j from their words', (words, joined) => {
  const container = document.createElement('div')
  container.innerHTML = `<p>${words}</p>`
  const before = container.textContent
  joinSigns(container, 'es')
  // Spaces may become non-breaking ones, but no word joiner may be left in the text.
  expect(container.textContent.replaceAll('\u00a0', ' ')).toBe(before)
  const spans = [...container.querySelectorAll('span')]
  expect(spans.map(span => span.textContent)).toEqual(joined)
})
