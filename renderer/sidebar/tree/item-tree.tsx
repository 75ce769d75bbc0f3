import { useDndMonitor } from '@dnd-kit/core'
import { entryPlaceOf } from '@pages/features/manuscripts/entries/entry-drops'
import { useTranslation } from '@pages/foundation/texts/translate'
import { parseEntityPath } from '@shared/content/entity-path'
import { useLocation } from '@tanstack/react-router'
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useMemo } from 'react'
import type { SidebarDragType } from './drag/active-sidebar-drag'
import { SidebarReorderZone } from './drag/sidebar-reorder-zone'
import { readTreeDrop, type TreeDrop } from './drag/tree-drop'
import { useDropPlace } from './drag/use-drop-place'
import type { OpenFolders } from './open-folders'
import { SidebarVirtualTree } from './sidebar-virtual-tree'
import { treeItemKey } from './tree-item'
import { handleTreeKey } from './tree-keys'
import { type PathShare, shareOfPath } from './tree-lines'
import { isSameRow, lineageOf, listTreeRows, type TreeRow } from './tree-rows'
import { useRowFocus, useRowInView } from './use-row-focus'

/** Of a row and the space above it. */
const ROW_HEIGHT = 28

type Named = { readonly itemType: SidebarDragType; readonly id: number; readonly name: string }

export type ItemRowProps<Item> = {
  readonly row: TreeRow<Item>
  /** A carried row would land in it. */
  readonly isDropPlace: boolean
  readonly pathShare: PathShare
  readonly isTabStop: boolean
  readonly isRenaming: boolean
}

type ItemTreeProps<Item> = {
  readonly ref: RefObject<HTMLDivElement | null>
  readonly label: string
  /** The children of each container in their order; null stands for the top level. */
  readonly items: ReadonlyMap<number | null, readonly Item[]>
  readonly containerType: SidebarDragType
  readonly openIds: OpenFolders
  readonly setOpen: (id: number, isOpen: boolean) => void
  /** The newest container without a page: it comes last among its siblings, which can be out of view. */
  readonly newKey?: string
  readonly renamingKey: string | null
  readonly rename: (key: string) => void
  readonly onMove: (item: Item, to: TreeDrop) => void
  readonly renderRow: (props: ItemRowProps<Item>) => ReactNode
}

export const keyOfItem = ({ itemType, id }: Named) => treeItemKey(itemType, id)
const keyOfRow = ({ item }: TreeRow<Named>) => keyOfItem(item)

/** A tree of containers and documents, with its keys, its focus and its dragging. */
export function ItemTree<Item extends Named>(props: ItemTreeProps<Item>) {
  const { ref: tree, label, setOpen, newKey, renamingKey, rename, onMove, renderRow } = props
  const { t } = useTranslation()
  const { rows, keys, indexes } = useShownRows(props)
  const rowOf = (key: string) => rows[indexes.get(key) ?? -1]
  const pageKey = useLocation({ select: ({ pathname }) => keyOfPage(pathname) })
  useRevealOpenDocument(props, pageKey)
  const active = rowOf(pageKey)
  useRowInView(tree, newKey)
  const { tabStop, focusRow, onRowFocus } = useRowFocus(
    tree,
    keys,
    indexes,
    active && keyOfRow(active),
  )
  const drop = useDropPlace(tree, rows, rowOf)
  useDndMonitor({
    onDragEnd: ({ active, collisions }) => {
      const carried = rowOf(String(active.id))
      // the place itself, since its droppable is updated only after a quick key
      if (!carried || !drop || entryPlaceOf(collisions)) return
      const to = readTreeDrop({ rows, carried }, drop)
      if (to) onMove(carried.item, to)
    },
  })

  const activePath = lineageOf(active ?? null)
  const keptKeys = [tabStop, newKey, renamingKey, ...activePath.map(keyOfRow)]
  const keptIndexes = keptKeys.flatMap(key => indexes.get(key ?? '') ?? [])
  return (
    <div
      ref={tree}
      role="tree"
      aria-label={label}
      aria-description={t('sidebar.drag.instructions')}
      className="sidebar-tree"
      onFocus={onRowFocus}
      onKeyDown={event =>
        handleTreeKey(event, {
          rows,
          getKey: keyOfItem,
          focus: focusRow,
          setOpen: ({ id }, isOpen) => setOpen(id, isOpen),
          rename: item => rename(keyOfItem(item)),
        })
      }
    >
      <SidebarVirtualTree
        items={rows}
        getKey={keyOfRow}
        estimateSize={ROW_HEIGHT}
        keptIndexes={drop ? [...keptIndexes, drop.at] : keptIndexes}
        renderItem={(row, index) => (
          <>
            {drop?.slot && drop.at === index && (
              <SidebarReorderZone slot={drop.slot} below={row} belowKey={keyOfRow(row)} />
            )}
            {renderRow({
              row,
              isDropPlace: drop?.at === index && !drop.slot,
              pathShare: shareOfPath(row, activePath),
              isTabStop: keyOfRow(row) === tabStop,
              isRenaming: keyOfRow(row) === renamingKey,
            })}
          </>
        )}
      />
      {drop?.slot && drop.at === rows.length && <SidebarReorderZone slot={drop.slot} />}
    </div>
  )
}

/** The comparison function for `memo` of a row, since row objects are new after each change of the tree. */
export function isDrawnAlike<Item>(
  { row, ...before }: ItemRowProps<Item>,
  next: ItemRowProps<Item>,
) {
  const names = Object.keys(before) as (keyof typeof before)[]
  return isSameRow(row, next.row) && names.every(name => before[name] === next[name])
}

/** Whether a container above the row keeps it out of the word count. */
export const isWordCountDecidedAbove = (
  row: TreeRow<{ readonly exclude_from_word_count: number | null }>,
) => lineageOf(row.parent).some(({ item }) => item.exclude_from_word_count === 1)

/** Creates the same item for the same record, so that unchanged rows don't rerender. */
export function itemMaker<Record extends object, Item>(make: (record: Record) => Item) {
  const items = new WeakMap<Record, Item>()
  return (record: Record): Item => {
    const item = items.get(record) ?? make(record)
    items.set(record, item)
    return item
  }
}

function keyOfPage(path: string): string {
  const entity = parseEntityPath(path)
  return entity ? `${entity.type}-${entity.id}` : ''
}

function useShownRows<Item extends Named>({ items, containerType, openIds }: ItemTreeProps<Item>) {
  return useMemo(() => {
    const rows = listTreeRows<Item>({
      childrenOf: parent => items.get(parent?.id ?? null) ?? [],
      isOpen: ({ itemType, id }) => (itemType === containerType ? Boolean(openIds[id]) : undefined),
    })
    const keys = rows.map(keyOfRow)
    return { rows, keys, indexes: new Map(keys.map((key, index) => [key, index])) }
  }, [items, containerType, openIds])
}

/**
 * Opens the folders around a document when its page is opened or when it is moved, so that it doesn't vanish. The
 * writer can close them again.
 */
function useRevealOpenDocument<Item extends Named>(tree: ItemTreeProps<Item>, pageKey: string) {
  const { items } = tree
  const parentId = useMemo(() => parentIdOf(items, pageKey), [items, pageKey])
  const reveal = useEffectEvent((key: string, parentId: number | null) => {
    if (parentId === null) return
    const isContainer = ({ itemType }: Item) => itemType === tree.containerType
    const allRows = listTreeRows<Item>({
      childrenOf: parent => tree.items.get(parent?.id ?? null) ?? [],
      isOpen: item => isContainer(item) || undefined,
    })
    const row = allRows.find(({ item }) => !isContainer(item) && keyOfItem(item) === key)
    for (const { item } of lineageOf(row?.parent ?? null)) tree.setOpen(item.id, true)
  })
  useEffect(() => reveal(pageKey, parentId), [pageKey, parentId])
}

function parentIdOf<Item extends Named>(items: ItemTreeProps<Item>['items'], key: string) {
  for (const [parentId, children] of items) {
    if (children.some(item => keyOfItem(item) === key)) return parentId
  }
  return null
}
