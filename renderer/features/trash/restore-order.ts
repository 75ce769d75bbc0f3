import { holderOf } from '@pages/foundation/data/trash/deleted-with'
import type { DeletedItem } from '@pages/foundation/data/trash/use-trash'

/**
 * What holds others comes back first, the outermost before the inner ones. Anything restored while
 * its place is still in the trash would come back at the top level instead. Notes come last: they stay in the
 * trash as long as all that they belong to.
 */
export function inRestoreOrder(items: readonly DeletedItem[]): readonly DeletedItem[] {
  const depthOf = (item: DeletedItem, seen: readonly DeletedItem[] = []): number => {
    const holder = holderOf(item, items)
    return holder && !seen.includes(holder) ? 1 + depthOf(holder, [...seen, item]) : 0
  }
  return items
    .map(item => ({ item, rank: item.type === 'note' ? items.length : depthOf(item) }))
    .sort((a, b) => a.rank - b.rank)
    .map(({ item }) => item)
}
