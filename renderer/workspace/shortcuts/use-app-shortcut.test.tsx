// @vitest-environment happy-dom
import { preferenceKeys } from '@pages/foundation/data/preferences/preference-keys'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { APP_SHORTCUTS } from './app-shortcuts'
import { useAppShortcuts } from './use-app-shortcut'

/** The commands that run when Ctrl is pressed with these keys. */
function press(keys: KeyboardEventInit, overrides = {}, target: HTMLElement = document.body) {
  // Queries are disabled, so nothing is fetched and the hook sees only what is seeded below. With
  // an empty cache the overrides would be null and no hotkey would be bound.
  const client = new QueryClient({ defaultOptions: { queries: { enabled: false } } })
  client.setQueryData(preferenceKeys.shortcutPreferences(), { overrides })
  const ran: string[] = []
  const commands = APP_SHORTCUTS.map(({ id }) => ({ id, run: () => void ran.push(id) }))
  const { unmount } = renderHook(() => useAppShortcuts(commands), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    ),
  })
  // The event has to bubble, because the listeners sit above the target.
  target.dispatchEvent(new KeyboardEvent('keydown', { ...keys, ctrlKey: true, bubbles: true }))
  unmount()
  return ran
}

// `key` is the character that a press yields, `code` the place of the key. Digits and brackets go
// by place: French è on Digit7 still switches to tab 7. Letters go by character, so w on KeyZ
// closes the tab while z on KeyW runs nothing. A digit place pressed with Shift runs nothing, even
// where that press yields a plain 7.
it.each<[string, KeyboardEventInit, string | null]>([
  ['US', { key: '7', code: 'Digit7' }, 'tab.switch.7'],
  ['US', { key: '&', code: 'Digit7', shiftKey: true }, null],
  ['US', { key: '[', code: 'BracketLeft' }, 'tab.history.back'],
  ['US', { key: 'S', code: 'KeyS', shiftKey: true }, 'sidebar.secondary.toggle'],
  ['German', { key: '9', code: 'Digit9' }, 'tab.switch.9'],
  ['German', { key: '/', code: 'Digit7', shiftKey: true }, null],
  ['German', { key: 'ü', code: 'BracketLeft' }, 'tab.history.back'],
  ['French', { key: 'è', code: 'Digit7' }, 'tab.switch.7'],
  ['French', { key: '&', code: 'Digit1' }, 'tab.switch.1'],
  ['French', { key: '7', code: 'Digit7', shiftKey: true }, null],
  ['French', { key: '9', code: 'Digit9', shiftKey: true }, null],
  ['French', { key: 'w', code: 'KeyZ' }, 'tab.close'],
  ['French', { key: 'z', code: 'KeyW' }, null],
])('on a %s keyboard, Ctrl with %o runs %s', (_, keys, id) => {
  expect(press(keys)).toEqual(id ? [id] : [])
})

// A command that has an entry in the overrides no longer ignores inputs, so Ctrl+S reaches
// sidebar.toggle inside the textarea.
it.each([
  [{}, []],
  [{ 'sidebar.toggle': ['Mod+S'] }, ['sidebar.toggle']],
])('with the keys %o, Ctrl+S in a text field runs %o', (overrides, ran) => {
  const field = document.body.appendChild(document.createElement('textarea'))
  expect(press({ key: 's', code: 'KeyS' }, overrides, field)).toEqual(ran)
})
