// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { isWriterElsewhere, notePageOpened } from './writer-place'

// Each row gives the focused element, the key and the expected answer. The key is pressed before
// and after notePageOpened, which forgets earlier presses: only the second ArrowLeft in the tree
// counts as leaving.
test.each([
  ['walks in the tree', 'tree', 'ArrowLeft', true],
  ['already types the first word', 'tree', 'T', false],
  ['walks in the page', 'page', 'Tab', false],
])('while a page loads, the writer %s', (_, id, key, expected) => {
  document.body.innerHTML = '<button id="tree"></button><main><button id="page"></button></main>'
  const place = document.getElementById(id)!
  const press = () => place.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  place.focus()
  press()
  notePageOpened()
  expect(isWriterElsewhere()).toBe(false)
  press()
  expect(isWriterElsewhere()).toBe(expected)
})
