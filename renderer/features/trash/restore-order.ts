import type { DeletedItem } from '@pages/foundation/data/trash/use-trash'

const parentOf = ({ type, meta }: DeletedItem) =>
  type === 'folder' ? meta?.parent_folder_id : type === 'type' ? meta?.parent_type_id : null

/**
 * What holds others comes back first, the outermost before the inner ones. Anything restored while
 * its place is still in the trash would come back at the top level instead. Notes come last: they stay in the
 * trash as long as all that they belong to.
 */
export function inRestoreOrder(items: readonly DeletedItem[]): readonly DeletedItem[] {
  const depthOf = (item: DeletedItem, seen: readonly DeletedItem[] = []): number => {
    const parent = items.find(({ type, id }) => type === item.type && id === parentOf(item))
    return parent && !seen.includes(parent) ? 1 + depthOf(parent, [...seen, item]) : 0
  }
  const rankOf = (item: DeletedItem) => {
    if (item.type === 'folder') return depthOf(item)
    if (item.type === 'type') return 1e6 + depthOf(item)
    return item.type === 'note' ? 3e6 : 2e6
  }
  return items
    .map(item => ({ item, rank: rankOf(item) }))
    .sort((a, b) => a.rank - b.rank)
    .map(({ item }) => item)
}
