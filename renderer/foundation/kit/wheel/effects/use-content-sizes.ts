/*
 * Measures the content of rendered items with one ResizeObserver and keeps the sizes in a map by
 * item key. The map is changed in place and causes no render, so a caller has to redraw from
 * `onChange`.
 */
import { useEffect, useLayoutEffect, useState } from 'react'
import type { ItemKey } from '../list-shape'
import type { Size } from './indicator-morph'

/** The size of each rendered item's content by key, kept by a size observer; none without a root. */
export function useContentSizes(
  root: HTMLElement | null,
  keys: readonly ItemKey[],
  onChange: () => void,
) {
  const [watcher] = useState(createWatcher)
  useLayoutEffect(() => {
    // Runs after every render, as each may bring new content elements.
    if (root) watcher.update(root, keys, onChange)
  })
  useEffect(() => watcher.stop, [watcher])
  return watcher.sizes
}

function createWatcher() {
  const sizes = new Map<ItemKey, Size>()
  const watched = new Set<Element>()
  let current = { keys: [] as readonly ItemKey[], onChange: () => {} }

  const observer = new ResizeObserver(entries => {
    for (const { target, borderBoxSize } of entries) {
      // A missing parent or index gives NaN, and so no key.
      const key = current.keys[Number(target.parentElement?.dataset.detentItem)]
      const { inlineSize = 0, blockSize = 0 } = borderBoxSize[0] ?? {}
      // An element that has left the page reports 0; skipping that keeps its last size.
      if (key !== undefined && inlineSize > 0)
        sizes.set(key, { width: inlineSize, height: blockSize })
      if (!target.isConnected && watched.delete(target)) observer.unobserve(target)
    }
    current.onChange()
  })

  function update(root: HTMLElement, keys: readonly ItemKey[], onChange: () => void) {
    if (keys !== current.keys)
      for (const key of sizes.keys()) if (!keys.includes(key)) sizes.delete(key)
    current = { keys, onChange }
    for (const content of root.querySelectorAll('[data-detent-content]')) {
      // Observing an element a second time would make the observer report it again.
      if (!watched.has(content)) observer.observe(content)
      watched.add(content)
    }
  }

  function stop() {
    observer.disconnect()
    watched.clear()
  }
  return { sizes, update, stop }
}
