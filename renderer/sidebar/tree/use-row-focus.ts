import {
  type FocusEvent,
  type RefObject,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'

const rowIn = (tree: HTMLElement | null, key: string | undefined) =>
  key === undefined ? null : tree?.querySelector<HTMLElement>(`[data-tree-key="${key}"]`)

/** By its name, which deep down in a tree may lie far to the side. */
function bringIntoView(row: HTMLElement | null | undefined) {
  const name = row?.querySelector('.sidebar-name') ?? row
  name?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
}

function goTo(row: HTMLElement) {
  row.focus({ preventScroll: true })
  bringIntoView(row)
}

/** Scrolls to a row whenever it is another one. */
export function useRowInView(tree: RefObject<HTMLElement | null>, key: string | undefined) {
  useEffect(() => {
    const frame = requestAnimationFrame(() => bringIntoView(rowIn(tree.current, key)))
    return () => cancelAnimationFrame(frame)
  }, [tree, key])
}

/**
 * Keeps one row of a tree within reach of the Tab key: the one that had the focus last, else that of the
 * open page, else the first.
 */
export function useRowFocus(
  tree: RefObject<HTMLElement | null>,
  keys: readonly string[],
  indexes: ReadonlyMap<string, number>,
  openPageKey: string | undefined,
) {
  const [lastKey, setLastKey] = useState<string>()
  const wantedKey = useRef<string>(undefined)
  const tabStop = indexes.has(lastKey ?? '') ? lastKey : (openPageKey ?? keys[0])
  const focusRow = useCallback(
    (key: string | undefined) => {
      const row = rowIn(tree.current, key)
      wantedKey.current = row ? undefined : key
      if (row) goTo(row)
      else setLastKey(key)
    },
    [tree],
  )

  // the row may have come into the page only with this drawing
  useLayoutEffect(() => {
    const row = rowIn(tree.current, wantedKey.current)
    if (!row) return
    wantedKey.current = undefined
    goTo(row)
  })
  // pages are also opened from elsewhere: the tree shows where the writer is, once it has its rows
  useRowInView(tree, openPageKey)
  return {
    tabStop,
    focusRow,
    onRowFocus: ({ target }: FocusEvent<HTMLElement>) => {
      const row = target.closest<HTMLElement>('[data-tree-key]')
      if (!row) return
      setLastKey(row.dataset.treeKey)
      // a click gives the focus to the link in the row, which knows none of the tree's keys
      if (target !== row && target.tabIndex < 0) row.focus({ preventScroll: true })
    },
  }
}
