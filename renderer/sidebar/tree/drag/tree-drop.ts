import type { DragEndEvent } from '@dnd-kit/core'
import type { TreeRow } from '../tree-rows'

/** Under which parent a row was dropped (null: the top level), and in which slot; the end without one. */
export type TreeDrop = { readonly parentId: number | null; readonly index?: number }

/** What a drop asks for; nothing when it means no move. */
export function readTreeDrop(
  row: TreeRow<{ readonly id: number }>,
  over: DragEndEvent['over'],
): TreeDrop | undefined {
  const { type, parentId, index } = over?.data.current ?? {}
  if (type === 'tree-parent') return { parentId }
  if (type !== 'reorder-zone') return undefined
  // A click that slips ends beside its own row, and a move would mark all siblings as changed.
  const isOwnPlace =
    parentId === (row.parent?.item.id ?? null) && (index === row.index || index === row.index + 1)
  return isOwnPlace ? undefined : { parentId, index }
}
