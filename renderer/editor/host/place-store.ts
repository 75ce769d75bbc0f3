import { useSyncExternalStore } from 'react'

/**
 * Holds a portal target that a ProseMirror node view creates and removes. Node views are often created
 * during a React render, so listeners are notified in a microtask.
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
