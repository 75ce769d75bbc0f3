import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual'
import { useCallback, useLayoutEffect, useRef, useState } from 'react'

/** Rows drawn beyond each end of the visible part. */
const OVERSCAN = 6
/** Up to this length, all rows are rendered. */
const LONGEST_WHOLE_LIST = 40

export type RowsInView<Item> = {
  readonly items: readonly Item[]
  /** Must stay the same function, or all rows are measured anew. */
  readonly getKey: (item: Item) => string
  readonly estimateSize: number
  /** Rows that are always rendered, with their neighbours. */
  readonly keptIndexes: readonly number[]
}

/**
 * The rows of a list to render: all of them, or of a long list those near the visible part. Each row's
 * element takes `measured`, and the list's element `list`. What scrolls has `data-row-scroll`, and may hold
 * more than this list.
 */
export function useRowsInView<Item, Element extends HTMLElement>({
  items,
  getKey,
  estimateSize,
  keptIndexes,
}: RowsInView<Item>) {
  const list = useRef<Element>(null)
  const scrollMargin = useScrollMargin(list)
  const virtualizer = useVirtualizer({
    count: items.length,
    getScrollElement: () => scrollAreaOf(list.current),
    estimateSize: useCallback(() => estimateSize, [estimateSize]),
    getItemKey: useCallback((index: number) => getKey(items[index]!), [getKey, items]),
    scrollMargin,
    overscan: items.length > LONGEST_WHOLE_LIST ? OVERSCAN : items.length,
    rangeExtractor: range => withNeighbours(range, [0, items.length - 1, ...keptIndexes]),
  })

  let drawnTo = scrollMargin
  const rows = virtualizer.getVirtualItems().map(({ index, key, start, end }) => {
    const marginTop = start - drawnTo
    drawnTo = end
    const measured = {
      ref: virtualizer.measureElement,
      'data-index': index,
      style: { display: 'flow-root', marginTop },
    }
    return { key, index, item: items[index]!, measured }
  })
  const paddingBottom = Math.max(0, virtualizer.getTotalSize() + scrollMargin - drawnTo)
  return { rows, list: { ref: list, style: { paddingBottom } } }
}

/** The rows in view and a few around them, and each of these rows between its neighbours. */
function withNeighbours(range: Range, indexes: readonly number[]): number[] {
  const around = indexes.flatMap(index => [index - 1, index, index + 1])
  const wanted = around.filter(index => index >= 0 && index < range.count)
  return [...new Set([...defaultRangeExtractor(range), ...wanted])].sort((a, b) => a - b)
}

export const scrollAreaOf = (element: HTMLElement | null) =>
  element?.closest<HTMLElement>('[data-row-scroll]') ?? null

/** How far below the top of what scrolls the list begins; it follows all that stands above. */
function useScrollMargin(list: { readonly current: HTMLElement | null }): number {
  const [margin, setMargin] = useState(0)
  useLayoutEffect(() => {
    const element = list.current
    const area = scrollAreaOf(element)
    if (!element || !area) return
    const measure = () => {
      const offset = element.getBoundingClientRect().top - area.getBoundingClientRect().top
      setMargin(Math.round(offset + area.scrollTop))
    }
    measure()
    const parents: HTMLElement[] = []
    for (let at = element; at !== area; at = parents.at(-1)!) parents.push(at.parentElement!)
    const sizes = new ResizeObserver(measure)
    const observe = () => {
      // a row moved from the list above to the one below changes the size of neither this one nor its parent
      for (const { children } of parents) for (const beside of children) sizes.observe(beside)
    }
    observe()
    // a list above may take the place of its skeleton, which alone was there at first
    const changes = new MutationObserver(observe)
    for (const parent of parents) changes.observe(parent, { childList: true })
    return () => {
      sizes.disconnect()
      changes.disconnect()
    }
  }, [list])
  return margin
}
