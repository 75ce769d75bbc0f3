/** One visible row of a tree, and where it stands in it. */
export type TreeRow<Item> = {
  readonly item: Item
  readonly parent: TreeRow<Item> | null
  readonly level: number
  /** Its place among its siblings, and their number. */
  readonly index: number
  readonly setSize: number
  /** Absent for what can hold nothing. */
  readonly isOpen?: boolean
}

type TreeShape<Item> = {
  /** In their order; null asks for the top level. */
  readonly childrenOf: (parent: Item | null) => readonly Item[]
  readonly isOpen: (item: Item) => boolean | undefined
}

/** All rows that show, from top to bottom. */
export function listTreeRows<Item>({ childrenOf, isOpen }: TreeShape<Item>): TreeRow<Item>[] {
  const rows: TreeRow<Item>[] = []
  const addChildren = (parent: TreeRow<Item> | null) => {
    const items = childrenOf(parent?.item ?? null)
    items.forEach((item, index) => {
      const level = parent ? parent.level + 1 : 0
      const row = { item, parent, level, index, setSize: items.length, isOpen: isOpen(item) }
      rows.push(row)
      if (row.isOpen) addChildren(row)
    })
  }
  addChildren(null)
  return rows
}

export const isLastChild = ({ index, setSize }: TreeRow<unknown>) => index === setSize - 1

/** Rows are listed anew with every change of the tree; these two would be drawn alike. */
export function isSameRow<Item>(a: TreeRow<Item> | null, b: TreeRow<Item> | null): boolean {
  if (a === b || !a || !b) return a === b
  const isAlike = a.item === b.item && a.isOpen === b.isOpen
  return isAlike && a.index === b.index && a.setSize === b.setSize && isSameRow(a.parent, b.parent)
}

/** The row and all that it lies in, outermost first. */
export function lineageOf<Item>(row: TreeRow<Item> | null): readonly TreeRow<Item>[] {
  const lineage: TreeRow<Item>[] = []
  for (let at = row; at; at = at.parent) lineage.unshift(at)
  return lineage
}

/** A place between two rows where something can be dropped: before the child at `index` of `parent`. */
export type TreeSlot<Item> = {
  readonly parent: TreeRow<Item> | null
  readonly index: number
  readonly level: number
}

/**
 * The slots of the gap between two rows, innermost first. Behind the last child of a folder there are
 * several: one in the folder, one behind it, and so on outwards.
 */
export function slotsBetween<Item>(
  above: TreeRow<Item> | undefined,
  below: TreeRow<Item> | undefined,
): TreeSlot<Item>[] {
  if (!above || (below && below.parent === above)) {
    return [{ parent: above ?? null, index: 0, level: below?.level ?? 0 }]
  }
  const slots: TreeSlot<Item>[] = []
  for (let row: TreeRow<Item> | null = above; row; row = row.parent) {
    slots.push({ parent: row.parent, index: row.index + 1, level: row.level })
    if (below && row.parent === below.parent) break
  }
  return slots
}
