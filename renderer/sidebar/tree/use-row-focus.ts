import {
  type FocusEvent,
  type RefObject,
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

/**
 * Keeps one row of a tree within reach of the Tab key: the one that had the focus last, else that of the
 * open page, else the first.
 */
export function useRowFocus(
  tree: RefObject<HTMLElement | null>,
  hasRow: (key: string) => boolean,
  openPageKey: string | undefined,
  firstKey: string | undefined,
) {
  const [lastKey, setLastKey] = useState<string>()
  const wantedKey = useRef<string>(undefined)
  const tabStop = lastKey !== undefined && hasRow(lastKey) ? lastKey : (openPageKey ?? firstKey)

  // the row may have come into the page only with this drawing
  useLayoutEffect(() => {
    const row = rowIn(tree.current, wantedKey.current)
    if (!row) return
    wantedKey.current = undefined
    row.focus({ preventScroll: true })
    bringIntoView(row)
  })
  // pages are also opened from elsewhere: the tree shows where the writer is
  useEffect(() => bringIntoView(rowIn(tree.current, openPageKey)), [tree, openPageKey])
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
