/** Like `map`, but returns the same array when every item came back as it was. */
export function mapChanged<Items extends readonly unknown[]>(
  items: Items,
  change: (item: Items[number]) => Items[number],
): Items {
  const changed = items.map(change)
  return changed.some((item, at) => item !== items[at]) ? (changed as unknown as Items) : items
}
