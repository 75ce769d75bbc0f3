// @vitest-environment happy-dom
import { expect, it, onTestFinished } from 'vitest'
import { keepBrowserCommandAway } from './browser-keys'

// The last column tells whether the default must be prevented. In the Russian rows `key` is a
// Cyrillic letter, even where it looks like a Latin c, so the result depends on `code`.
it.each([
  ['Ctrl+C', { key: 'c', code: 'KeyC' }, false],
  ['Ctrl+C in a Russian layout', { key: 'с', code: 'KeyC' }, false],
  ['Ctrl+Shift+V', { key: 'V', code: 'KeyV', shiftKey: true }, false],
  ['Ctrl+N', { key: 'n', code: 'KeyN' }, true],
  ['Ctrl+N in a Russian layout', { key: 'т', code: 'KeyN' }, true],
  ['Ctrl+Shift+C', { key: 'C', code: 'KeyC', shiftKey: true }, true],
  ['Ctrl+Shift+Delete', { key: 'Delete', code: 'Delete', shiftKey: true }, true],
])(
  'keeps only commands from the browser, also in a field that stops keys: %s',
  (_, keys, isKept) => {
    const field = document.body.appendChild(document.createElement('input'))
    // With this the event never bubbles back to `window`, so the default has to be prevented at
    // the moment the field stops it.
    field.addEventListener('keydown', event => event.stopPropagation())
    addEventListener('keydown', keepBrowserCommandAway, { capture: true })
    // Removal needs the same capture flag, or the listener would stay for the following rows.
    onTestFinished(() => removeEventListener('keydown', keepBrowserCommandAway, { capture: true }))
    const commandKey = navigator.platform.startsWith('Mac') ? 'metaKey' : 'ctrlKey'
    const event = new KeyboardEvent('keydown', {
      ...keys,
      [commandKey]: true,
      bubbles: true,
      cancelable: true,
    })
    // Dispatching runs all listeners before it returns, so the outcome can be read at once.
    field.dispatchEvent(event)
    expect(event.defaultPrevented).toBe(isKept)
  },
)
