import { type FocusEvent, type RefObject, useLayoutEffect, useRef, useState } from 'react'

const rowIn = (tree: HTMLElement | null, key: string | undefined) =>
  key === undefined ? null : tree?.querySelector<HTMLElement>(`[data-tree-key="${key}"]`)

/**
 * Keeps one row of a tree within reach of the Tab key: the one that had the focus last, else that of the
 * open page, else the first.
 */
export function useRowFocus(
  tree: RefObject<HTMLElement | null>,
  hasRow: (key: string) => boolean,
  fallbackKey: string | undefined,
) {
  const [lastKey, setLastKey] = useState<string>()
  const wantedKey = useRef<string>(undefined)
  const tabStop = lastKey !== undefined && hasRow(lastKey) ? lastKey : fallbackKey

  // the row may have come into the page only with this drawing
  useLayoutEffect(() => {
    const row = rowIn(tree.current, wantedKey.current)
    if (!row) return
    wantedKey.current = undefined
    row.focus({ preventScroll: true })
    row.scrollIntoView({ block: 'nearest' })
  })
  return {
    tabStop,
    focusRow: (key: string) => {
      wantedKey.current = key
      setLastKey(key)
    },
    onRowFocus: ({ target }: FocusEvent<HTMLElement>) => {
      const key = target.closest<HTMLElement>('[data-tree-key]')?.dataset.treeKey
      if (key) setLastKey(key)
    },
  }
}
