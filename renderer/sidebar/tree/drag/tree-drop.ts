import { type Carrying, type DropPlace, isOwnSlot } from './drop-places'

/** Under which parent a row was dropped (null: the top level), and in which slot; the end without one. */
export type TreeDrop = { readonly parentId: number | null; readonly index?: number }

/** What a drop asks for; nothing when it means no move. */
export function readTreeDrop<Item extends { readonly id: number }>(
  { rows, carried }: Carrying<Item>,
  { at, slot }: DropPlace<Item>,
): TreeDrop | undefined {
  if (!slot) return { parentId: rows[at]?.item.id ?? null }
  // A click with a slight movement ends next to its own row. Moving it there would mark all siblings as changed.
  if (isOwnSlot(carried, slot)) return undefined
  return { parentId: slot.parent?.item.id ?? null, index: slot.index }
}
