// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { cleanEpubXhtml } from './clean-xhtml'

test.for([
  ['a pasted paragraph', 'p 12pt > span 12pt', [0.8, 1]],
  ['a large line with small words', 'p 40px > span 10px', [2, 0.25]],
  ['a line of a mail', 'p small > span 12pt', [0.8]],
  ['some words', 'p > span 30px', [1.5]],
  ['some words of a heading', 'h2 > span 30px', [1]],
  ['a heading', 'h2 30px > span 15px', [1.5, 0.5]],
] as const)('the size of %s grows with the text of the e-book', ([, elements, sizes]) => {
  const content = document.createElement('div')
  let innermost: HTMLElement = content
  for (const element of elements.split(' > ')) {
    const [tag, size = ''] = element.split(' ')
    innermost = innermost.appendChild(document.createElement(tag!))
    if (size) innermost.style.fontSize = size
  }
  const written = cleanEpubXhtml(content, 20).match(/(?<=font-size: )[^;"]+/g)
  expect(written).toEqual(sizes.map(size => `${size}em`))
})
