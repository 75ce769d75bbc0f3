/**
 * The items with the given ids, in that order, then the other items in their current order.
 * Repeated and unknown ids are ignored.
 */
export function putFirst<Item, Id>(
  items: readonly Item[],
  ids: readonly Id[],
  idOf: (item: Item) => Id,
): Item[] {
  const ranks = new Map([...new Set(ids)].map((id, rank) => [id, rank]))
  const rankOf = (item: Item) => ranks.get(idOf(item)) ?? ranks.size
  return [...items].sort((a, b) => rankOf(a) - rankOf(b))
}
