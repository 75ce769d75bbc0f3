import { useAtom, type WritableAtom } from 'jotai'

type StoredList<Item> = WritableAtom<Item[], [Item[]], void>

/** A stored list of what was picked, latest first. */
export function useRecentList<Item>(stored: StoredList<Item>, maximum: number) {
  const [recent, setRecent] = useAtom(stored)
  const push = (item: Item) =>
    setRecent([item, ...recent.filter(other => other !== item)].slice(0, maximum))
  return [recent, push] as const
}
