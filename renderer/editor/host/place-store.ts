import { useSyncExternalStore } from 'react'

/**
 * A place on the page that comes and goes with a part of the text, and into which a component draws.
 * Parts of the text are made outside React, often while it draws.
 */
export type PlaceStore = {
  readonly get: () => HTMLElement | null
  readonly set: (place: HTMLElement | null) => void
  readonly subscribe: (listener: () => void) => () => void
}

export function createPlaceStore(): PlaceStore {
  const listeners = new Set<() => void>()
  let place: HTMLElement | null = null
  return {
    get: () => place,
    set: next => {
      place = next
      queueMicrotask(() => {
        for (const listener of [...listeners]) listener()
      })
    },
    subscribe: listener => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

export const usePlace = (store: PlaceStore) => useSyncExternalStore(store.subscribe, store.get)
