// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { copyWords } from './copy-words'

test('words of one notice are still there after those of the next are copied, until they are pasted', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  document.body.innerHTML = '<button></button><div contenteditable="true"><p></p></div>'
  const paste = (place: string) =>
    document.querySelector(place)!.dispatchEvent(new Event('paste', { bubbles: true }))
  await copyWords('The bell rang.')
  // A button is no field, so the first words stay and the next copy puts them before its own.
  paste('button')
  await copyWords('Nobody came.')
  // The paragraph lies inside an editable element, which `closest` finds, so this paste empties
  // what was remembered.
  paste('p')
  await copyWords('The sea rose.')
  expect(write.mock.calls.flat()).toEqual([
    'The bell rang.',
    'The bell rang.\nNobody came.',
    'The sea rose.',
  ])
})
