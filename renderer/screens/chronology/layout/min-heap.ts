/**
 * Keeps the item of lowest rank at the front of an array that is read as a tree, so an item's rank
 * must not change while it is inside.
 */
export class MinHeap<Item> {
  private readonly items: Item[] = []
  private readonly rank: (item: Item) => number

  constructor(rank: (item: Item) => number) {
    this.rank = rank
  }

  peek(): Item | undefined {
    return this.items[0]
  }

  push(item: Item): void {
    const { items, rank } = this
    let at = items.length
    for (
      let parent = (at - 1) >> 1;
      at > 0 && rank(items[parent]!) > rank(item);
      parent = (at - 1) >> 1
    ) {
      items[at] = items[parent]!
      at = parent
    }
    items[at] = item
  }

  pop(): Item | undefined {
    const { items, rank } = this
    const smallest = items[0]
    const last = items.pop()
    // With one item, pop has already removed it and smallest still holds it. An empty heap gives
    // undefined.
    if (last === undefined || items.length === 0) return smallest
    let at = 0
    for (let child = 1; child < items.length; child = 2 * at + 1) {
      if (child + 1 < items.length && rank(items[child + 1]!) < rank(items[child]!)) child += 1
      if (rank(items[child]!) >= rank(last)) break
      items[at] = items[child]!
      at = child
    }
    items[at] = last
    return smallest
  }
}
