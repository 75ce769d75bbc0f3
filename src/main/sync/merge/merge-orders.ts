import { conceptTree } from '@main/api/tree/concept-tree'
import { fileTree } from '@main/api/tree/file-tree'
import { type SiblingTree, writeOrder } from '@main/api/tree/sibling-tree'
import type { SqliteConnection } from '@main/db/open-database'
import type { TreeItemName } from '@shared/tree/drop-slot'
import { sortItems, type TreeRow } from '@shared/tree/tree-order'
import { groupPairs } from '@shared/utils/group-pairs'
import { reorderVisible } from '@shared/utils/reorder-visible'
import { getTableName } from 'drizzle-orm'
import type { MergeContext } from './merge-context'

/**
 * A merge brings the number of a document's place, which means another neighbour here if either computer has
 * added something in front. Returns a function that puts each document behind its own neighbour again, once all
 * are merged.
 */
export function rememberNeighbours({ transaction, live, remote }: MergeContext): () => void {
  const trees = [fileTree, conceptTree].map(tree => {
    const lists = [live, remote.connection].map(each => readLists(each, tree))
    return { tree, before: lists }
  })
  return () => {
    for (const { tree, before } of trees) {
      for (const [parent, merged] of readLists(live, tree)) {
        const order = mergeOrders(
          merged,
          before.map(lists => lists.get(parent) ?? []),
        )
        if (order.some((child, index) => child !== merged[index]))
          writeOrder(transaction, tree, order)
      }
    }
  }
}

/** What only one computer has there goes behind its neighbour; where both added something, the newest last. */
function mergeOrders(merged: readonly Child[], lists: readonly (readonly Child[])[]): Child[] {
  const members = new Map(merged.map(child => [child.uuid, child]))
  const sides = lists.map(list => new Set(list.flatMap(({ uuid }) => members.get(uuid) ?? [])))
  const isShared = (child: Child) => sides.every(side => side.has(child))
  const newestOf = (side: ReadonlySet<Child>) =>
    Array.from(side, child => (isShared(child) ? '' : child.uuid))
      .toSorted()
      .at(-1) ?? ''
  return sides
    .toSorted((a, b) => (newestOf(a) < newestOf(b) ? 1 : -1))
    .reduce((order, side) => reorderVisible([...side], order), merged.filter(isShared))
}

type Child = TreeItemName & TreeRow & { readonly uuid: string; readonly parent: string }

/** The children of each parent, in their order, by the uuids of book and parent. */
function readLists(connection: SqliteConnection, { container, leaf }: SiblingTree) {
  const children = [container, leaf].flatMap(({ itemType, table, parent }) =>
    connection
      .prepare<[string], Child>(
        `SELECT ? AS itemType, child.id, child.uuid, child.name, child.position, child.created_at,
          child.updated_at, projects.uuid || coalesce(parent.uuid, '') AS parent
        FROM ${getTableName(table)} AS child JOIN projects ON projects.id = child.project_id
        LEFT JOIN ${getTableName(container.table)} AS parent ON parent.id = child.${parent.name}`,
      )
      .all(itemType),
  )
  return groupPairs(
    sortItems(children, container.itemType).map(child => [child.parent, child] as const),
  )
}
