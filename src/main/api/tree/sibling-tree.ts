import type { Database, DatabaseReader } from '@main/db/database'
import type { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import type { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { insertAtDropSlot, isSameTreeItem, type TreeItemName } from '@shared/tree/drop-slot'
import { sortItems } from '@shared/tree/tree-order'
import { and, count, eq, isNull, max, or, type SQL, sql } from 'drizzle-orm'
import type { AnySQLiteColumn } from 'drizzle-orm/sqlite-core'

/**
 * A tree in which every parent has children of two kinds, containers and leaves, in one sequence of
 * positions. Rows in the trash keep their place and take no part.
 */
export type SiblingTree = {
  readonly container: TreeLevel
  readonly leaf: TreeLevel
  /** Whether the live children of a container in the trash show at the top level, or nowhere. */
  readonly showsOrphansAtTop?: boolean
}

type TreeLevel = {
  readonly itemType: string
  readonly table:
    | typeof foldersTable
    | typeof segmentsTable
    | typeof entityTypesTable
    | typeof conceptsTable
  readonly parent: AnySQLiteColumn
  /** Which rows of the table stand in this tree, when not all do. */
  readonly isMember?: SQL
}

export type Sibling = TreeItemName & {
  readonly name: string
  readonly position: number | null
  readonly created_at: Date
  readonly updated_at: Date
}

/**
 * The live children of a parent (null: the top level) as the writer sees them. Where those of a parent in
 * the trash show at the top level, that is the list they stand in.
 */
export function getSiblings(
  database: DatabaseReader,
  tree: SiblingTree,
  projectId: number,
  parentId: number | null,
): Sibling[] {
  const shownParentId = getShownParent(database, tree, parentId)
  const children = [tree.container, tree.leaf].flatMap(level =>
    database
      .select({
        id: level.table.id,
        name: level.table.name,
        position: level.table.position,
        created_at: level.table.created_at,
        updated_at: level.table.updated_at,
      })
      .from(level.table)
      .where(isLiveChild(tree, level, projectId, shownParentId))
      .all()
      .map(row => ({ itemType: level.itemType, ...row })),
  )
  return sortItems(children, tree.container.itemType)
}

/** Numbers the listed items 1, 2, 3 … */
export function persistOrder(
  database: Database,
  tree: SiblingTree,
  siblings: readonly TreeItemName[],
): void {
  const places = JSON.stringify(siblings.map(({ itemType, id }) => [itemType, id]))
  for (const { itemType, table } of [tree.container, tree.leaf]) {
    database.run(sql`
      UPDATE ${table}
      SET position = place.key + 1
      FROM json_each(${places}) AS place
      WHERE place.value ->> 0 = ${itemType} AND ${table}.id = place.value ->> 1`)
  }
}

type Move = {
  readonly item: TreeItemName
  readonly projectId: number
  readonly fromParentId: number | null
  readonly toParentId: number | null
  /** Counted with the item still in its old place; none means the end. */
  readonly slot?: number | null
}

/** Moves an item and renumbers both lists that it touches. Returns its new index. */
export function moveAmongSiblings(
  database: Database,
  tree: SiblingTree,
  { item, projectId, fromParentId, toParentId, slot }: Move,
): number {
  const siblings = getSiblings(database, tree, projectId, toParentId)
  const { items, index } = insertAtDropSlot<TreeItemName>(siblings, item, slot)
  if (fromParentId !== toParentId) {
    const left = getSiblings(database, tree, projectId, fromParentId)
    persistOrder(
      database,
      tree,
      left.filter(sibling => !isSameTreeItem(sibling, item)),
    )
    const { table, parent } = item.itemType === tree.leaf.itemType ? tree.leaf : tree.container
    database.run(
      sql`UPDATE ${table} SET ${sql.identifier(parent.name)} = ${toParentId} WHERE id = ${item.id}`,
    )
  }
  persistOrder(database, tree, items)
  return index
}

/** The position that puts a new item last, also where deletions left gaps or high numbers. */
export function getNextPosition(
  database: DatabaseReader,
  tree: SiblingTree,
  projectId: number,
  parentId: number | null,
): number {
  const levels = [tree.container, tree.leaf].map(level =>
    database
      .select({ items: count(), last: max(level.table.position) })
      .from(level.table)
      .where(isLiveChild(tree, level, projectId, parentId))
      .get(),
  )
  const items = levels.reduce((sum, level) => sum + (level?.items ?? 0), 0)
  return Math.max(items, ...levels.map(level => level?.last ?? 0)) + 1
}

function isLiveChild(
  { container, showsOrphansAtTop }: SiblingTree,
  { table, parent, isMember }: TreeLevel,
  projectId: number,
  parentId: number | null,
): SQL | undefined {
  const isOrphan = sql`${parent} NOT IN (SELECT id FROM ${container.table} WHERE deleted_at IS NULL)`
  const isAtTop = showsOrphansAtTop ? or(isNull(parent), isOrphan) : isNull(parent)
  return and(
    eq(table.project_id, projectId),
    isNull(table.deleted_at),
    parentId === null ? isAtTop : eq(parent, parentId),
    isMember,
  )
}

function getShownParent(
  database: DatabaseReader,
  { container: { table }, showsOrphansAtTop }: SiblingTree,
  parentId: number | null,
): number | null {
  if (parentId === null || !showsOrphansAtTop) return parentId
  const isLive = and(eq(table.id, parentId), isNull(table.deleted_at))
  return database.select({ id: table.id }).from(table).where(isLive).get() ? parentId : null
}

/** Fails when `parentId` is the container itself or lies below it, at whatever depth. */
export function assertNotMovedIntoDescendant(
  database: DatabaseReader,
  { container }: SiblingTree,
  containerId: number,
  parentId: number | null,
): void {
  const isBelow = listAncestors(database, container, parentId).some(({ id }) => id === containerId)
  if (!isBelow) return
  const noun = container.itemType === 'folder' ? 'folder' : 'type'
  throw new Error(`Cannot move a ${noun} into itself or one of its children`)
}

/**
 * The container when the writer can see what lies in it; null, the top level, when it or anything
 * around it is in the trash.
 */
export function nearestVisibleParent(
  database: DatabaseReader,
  { container }: SiblingTree,
  parentId: number | null,
): number | null {
  const ancestors = listAncestors(database, container, parentId)
  const isVisible =
    ancestors.every(({ deletedAt }) => deletedAt === null) && ancestors.at(-1)?.parentId === null
  return isVisible ? parentId : null
}

type Ancestor = {
  readonly id: number
  readonly parentId: number | null
  readonly deletedAt: Date | null
}

/** A container and all that it lies in. Parent links that came from a merge may form a loop. */
function listAncestors(
  database: DatabaseReader,
  { table, parent }: TreeLevel,
  startId: number | null,
): Ancestor[] {
  const ancestors: Ancestor[] = []
  let nextId = startId
  while (nextId !== null && !ancestors.some(({ id }) => id === nextId)) {
    const ancestor = database
      .select({
        id: table.id,
        parentId: sql<number | null>`${parent}`,
        deletedAt: table.deleted_at,
      })
      .from(table)
      .where(eq(table.id, nextId))
      .get()
    if (!ancestor) break
    ancestors.push(ancestor)
    nextId = ancestor.parentId
  }
  return ancestors
}
