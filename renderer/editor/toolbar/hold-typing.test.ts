// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { holdTypingUntilLeft } from './hold-typing'

test('words typed before the next field has the focus do not replace the selection', () => {
  const text = document.createElement('div')
  document.body.append(text)
  const isRefused = (key: string) =>
    !text.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  holdTypingUntilLeft(text)
  expect(['Y', 'Enter', 'Backspace', 'Escape'].map(isRefused)).toEqual([true, true, true, false])
  text.dispatchEvent(new FocusEvent('focusout'))
  expect(isRefused('Y')).toBe(false)
})
