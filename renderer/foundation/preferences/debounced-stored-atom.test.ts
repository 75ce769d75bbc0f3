// @vitest-environment happy-dom
import { createStore } from 'jotai'
import { afterEach, expect, it, vi } from 'vitest'
import { debouncedStoredAtom } from './debounced-stored-atom'

afterEach(() => void vi.useRealTimers())

it('writes the last value after a pause, when the page is hidden, and when nobody reads it any more', () => {
  vi.useFakeTimers()
  // Valid JSON but no number, so the atom starts with the initial 1.
  localStorage.setItem('zoom', '"damaged"')
  const store = createStore()
  const zoom = debouncedStoredAtom('zoom', 1)
  // Subscribing mounts the atom, which makes it listen for `pagehide`.
  const unsubscribe = store.sub(zoom, () => {})
  expect(store.get(zoom)).toBe(1)

  // `unsubscribe` has to be last, because it also removes that listener.
  const endings = [
    () => vi.advanceTimersByTime(200),
    () => window.dispatchEvent(new Event('pagehide')),
    unsubscribe,
  ]
  for (const [index, end] of endings.entries()) {
    store.set(zoom, 99)
    store.set(zoom, index)
    // Nothing is written yet: setting a value only restarts the delay.
    expect(localStorage.getItem('zoom')).not.toBe(String(index))
    end()
    expect(localStorage.getItem('zoom')).toBe(String(index))
  }
})
