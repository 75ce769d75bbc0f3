import { clamp } from '../utils/clamp'

/** Ids of two tables may be equal, so only kind and id together name an item of a tree. */
export type TreeItemName = { readonly itemType: string; readonly id: number }

export function isSameTreeItem(a: TreeItemName, b: TreeItemName): boolean {
  return a.itemType === b.itemType && a.id === b.id
}

export const treeItemKey = ({ itemType, id }: TreeItemName) => `${itemType}:${id}`

/**
 * Puts an item into a list of siblings at the place where it was dropped. Slot k lies before the
 * k-th child as displayed, with the moving item still in its old place when it stays under the same
 * parent. No slot means the end.
 */
export function insertAtDropSlot<Item extends TreeItemName>(
  siblings: readonly Item[],
  moving: Item,
  slot?: number | null,
): { readonly items: readonly Item[]; readonly index: number } {
  const oldIndex = siblings.findIndex(item => isSameTreeItem(item, moving))
  const others = siblings.filter((_, index) => index !== oldIndex)
  const isBehindItself = oldIndex >= 0 && oldIndex < (slot ?? 0)
  const wanted = (slot ?? siblings.length) - (isBehindItself ? 1 : 0)
  const index = clamp(wanted, 0, others.length)
  return { items: others.toSpliced(index, 0, moving), index }
}
