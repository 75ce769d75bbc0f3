/**
 * A whole list after the writer has put what is shown of it into a new order. What is hidden, such as an
 * item in the trash, stays behind the item that it followed, unless just that one was moved. Two neighbours
 * that have changed places don't tell which of them that was: `movedId` does.
 */
export function reorderVisible<Item>(
  all: readonly Item[],
  order: readonly Item[],
  idOf: (item: Item) => unknown = item => item,
  movedId?: unknown,
): Item[] {
  const ids = order.map(idOf)
  const behind = new Map<unknown, Item[]>(ids.map(id => [id, []]))
  const atStart: Item[] = []
  const before = all.map(idOf).filter(id => behind.has(id))
  const at = before.findIndex((id, index) => id !== ids[index])
  const moved = at < 0 ? null : (movedId ?? (before[at] === ids[at + 1] ? ids[at] : before[at]))
  let hidden = atStart
  for (const item of all) {
    const id = idOf(item)
    const followers = behind.get(id)
    if (!followers) hidden.push(item)
    else if (id !== moved) hidden = followers
  }
  // right behind its new neighbour, in front of what is hidden there: picked up and put back, it stands as before
  const place = movedId !== undefined && before.includes(moved) ? ids.indexOf(moved) : 0
  if (place > 0) behind.set(moved, behind.get(ids[place - 1])!).set(ids[place - 1], [])
  return [...atStart, ...order.flatMap((item, index) => [item, ...behind.get(ids[index])!])]
}
