import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react'

/** Rows drawn beyond each end of the visible part. */
const OVERSCAN = 6
/** So many rows are no work for a page; only a longer list is drawn in part. */
const LONGEST_WHOLE_LIST = 40

type SidebarVirtualTreeProps<Item> = {
  readonly items: readonly Item[]
  /** Must stay the same function, or all rows are measured anew. */
  readonly getKey: (item: Item) => string
  readonly renderItem: (item: Item, index: number) => ReactNode
  readonly estimateSize: number
  /** Rows that stay in the page with their neighbours, wherever the tree is scrolled to. */
  readonly keptIndexes: readonly number[]
}

/** The rows of a tree: all of them, or of a long tree those near the visible part. */
export function SidebarVirtualTree<Item>({
  items,
  getKey,
  renderItem,
  estimateSize,
  keptIndexes,
}: SidebarVirtualTreeProps<Item>) {
  const list = useRef<HTMLDivElement>(null)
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
    const gap = start - drawnTo
    drawnTo = end
    return (
      <div key={key} role="none">
        {gap > 0 && <Spacer height={gap} />}
        <div
          ref={virtualizer.measureElement}
          role="none"
          className="flow-root"
          data-index={index}
          data-sidebar-virtual-key={key}
        >
          {renderItem(items[index]!, index)}
        </div>
      </div>
    )
  })
  return (
    <div ref={list} role="none" data-sidebar-virtual-rows>
      {rows}
      <Spacer height={Math.max(0, virtualizer.getTotalSize() + scrollMargin - drawnTo)} />
    </div>
  )
}

const Spacer = ({ height }: { readonly height: number }) => (
  <div aria-hidden="true" style={{ height }} />
)

/** The rows in view and a few around them, and each of these rows between its neighbours. */
function withNeighbours(range: Range, indexes: readonly number[]): number[] {
  const around = indexes.flatMap(index => [index - 1, index, index + 1])
  const wanted = around.filter(index => index >= 0 && index < range.count)
  return [...new Set([...defaultRangeExtractor(range), ...wanted])].sort((a, b) => a - b)
}

export const scrollAreaOf = (element: HTMLElement | null) =>
  element?.closest<HTMLElement>('[data-sidebar-scroll]') ?? null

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
    const observer = new ResizeObserver(measure)
    for (let at: HTMLElement | null = element; at && at !== area; at = at.parentElement) {
      observer.observe(at)
    }
    return () => observer.disconnect()
  }, [list])
  return margin
}
