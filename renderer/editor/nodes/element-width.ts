/*
 * Gives React components the content width of an element through an external store with one entry
 * per watched element. The first subscriber creates the entry and its observer, and the last one
 * to leave removes both.
 */
import { useCallback, useSyncExternalStore } from 'react'

type Watched = {
  readonly listeners: Set<() => void>
  readonly observer: ResizeObserver
  width: number
}

/**
 * An element is here exactly as long as it has subscribers.
 */
const watched = new Map<Element, Watched>()

/** The width of an element, followed as it changes. All who ask for one element share one observer. */
export function useElementWidth(element: HTMLElement | null): number {
  const subscribe = useCallback(
    (listener: () => void) => (element ? watch(element, listener) : () => {}),
    [element],
  )
  return useSyncExternalStore(subscribe, () => widthOf(element))
}

/**
 * The first render comes before the subscription, so the width is measured directly then. No
 * element counts as 0.
 */
const widthOf = (element: HTMLElement | null) =>
  element ? (watched.get(element)?.width ?? contentWidth(element)) : 0

function watch(element: HTMLElement, listener: () => void): () => void {
  const entry = watched.get(element) ?? startWatching(element)
  entry.listeners.add(listener)
  return () => {
    entry.listeners.delete(listener)
    if (entry.listeners.size > 0) return
    entry.observer.disconnect()
    watched.delete(element)
  }
}

function startWatching(element: HTMLElement): Watched {
  const entry: Watched = {
    listeners: new Set(),
    width: contentWidth(element),
    observer: new ResizeObserver(() => {
      const width = contentWidth(element)
      // Skips changes that leave the width alone, such as a growing height.
      if (width === entry.width) return
      entry.width = width
      // Goes through a copy, since a listener may unsubscribe while it runs.
      for (const listener of [...entry.listeners]) listener()
    }),
  }
  entry.observer.observe(element)
  watched.set(element, entry)
  return entry
}

/** What text and pictures have, without the gutters. */
function contentWidth(element: HTMLElement): number {
  const { paddingLeft, paddingRight } = getComputedStyle(element)
  return element.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
}
