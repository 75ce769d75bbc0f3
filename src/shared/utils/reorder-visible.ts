import { matchSequences } from './match-sequences'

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
  const kept = matchSequences(ids, before)!.matches.map(([index]) => ids[index])
  const stayed = new Set(movedId === undefined ? kept : before.filter(id => id !== movedId))
  let hidden = atStart
  for (const item of all) {
    const id = idOf(item)
    const followers = behind.get(id)
    if (!followers) hidden.push(item)
    else if (stayed.has(id)) hidden = followers
  }
  // right behind its new neighbour, in front of what is hidden there: picked up and put back, it stands as before
  const place = movedId !== undefined && before.includes(movedId) ? ids.indexOf(movedId) : 0
  if (place > 0) behind.set(movedId, behind.get(ids[place - 1])!).set(ids[place - 1], [])
  return [...atStart, ...order.flatMap((item, index) => [item, ...behind.get(ids[index])!])]
}
