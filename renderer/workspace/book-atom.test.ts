// @vitest-environment happy-dom
import { createStore } from 'jotai'
import { expect, it } from 'vitest'
import { bookAtom } from './book-atom'
import { openProjectUuidAtom } from './open-project'

it('keeps a choice for the book it was made in, also in the next session', () => {
  // A new atom of the same name, with a new store, stands for the next session.
  const openMap = () => bookAtom<number | null>('map', null)
  const [map, store] = [openMap(), createStore()]
  for (const [book, id] of [
    ['atlas', 3],
    [null, 4],
    ['tides', 5],
  ] as const) {
    store.set(openProjectUuidAtom, book)
    // The choice made for the book before must not show in this one.
    expect(store.get(map)).toBeNull()
    store.set(map, id)
  }
  for (const [choice, session] of [
    [map, store],
    [openMap(), createStore()],
  ] as const) {
    // Back in `atlas` the answer is 3, although 4 and 5 were chosen later elsewhere.
    session.set(openProjectUuidAtom, 'atlas')
    expect(session.get(choice)).toBe(3)
  }
})
