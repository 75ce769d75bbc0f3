import { sidebarRowInset } from '@pages/foundation/kit/sidebar/row-geometry'
import { lineageOf, slotsBetween, type TreeRow, type TreeSlot } from '../tree-rows'

/** Where a carried row would land: in a slot of the gap above the row `at`, or else in that row itself. */
export type DropPlace<Item> = { readonly at: number; readonly slot?: TreeSlot<Item> }

export type Carrying<Item> = {
  readonly rows: readonly TreeRow<Item>[]
  readonly carried: TreeRow<Item>
}

/** Within this distance from the edges of a folder's row, a drop goes into the gap beside it. */
const EDGE_PX = 7
/** Lower than this below the last row is the empty space under a tree. */
const REACH_PX = 21

export const isSamePlace = (a?: DropPlace<unknown>, b?: DropPlace<unknown>) =>
  a?.at === b?.at && a?.slot?.level === b?.slot?.level

/** The slots above a row, innermost first, and then the row. Nothing goes into itself. */
function placesAt<Item>({ rows, carried }: Carrying<Item>, at: number): DropPlace<Item>[] {
  const row = rows[at]
  const places: DropPlace<Item>[] = slotsBetween(rows[at - 1], row).map(slot => ({ at, slot }))
  if (row?.isOpen !== undefined) places.push({ at })
  return places.filter(({ slot }) => !lineageOf(slot ? slot.parent : row!).includes(carried))
}

/** Whether a drop there leaves the row where it is: both gaps beside it do. */
export const isOwnSlot = <Item>(row: TreeRow<Item>, { parent, index }: TreeSlot<Item>) =>
  parent === row.parent && (index === row.index || index === row.index + 1)

/** Of the two gaps beside the carried row, keys stop only at the upper one. */
const stopsAt = <Item>(carrying: Carrying<Item>, at: number) =>
  placesAt(carrying, at).filter(
    ({ slot }) =>
      !slot || slot.index === carrying.carried.index || !isOwnSlot(carrying.carried, slot),
  )

/** The gap that a row would fall back into. */
export const ownPlace = <Item>(carrying: Carrying<Item>) =>
  placesAt(carrying, carrying.rows.indexOf(carrying.carried)).findLast(({ slot }) => slot)

/** The place below or above another one; at an end of the tree, the same. */
export function nextPlace<Item>(carrying: Carrying<Item>, from: DropPlace<Item>, step: 1 | -1) {
  const here = stopsAt(carrying, from.at)
  let next = here[here.findIndex(place => isSamePlace(place, from)) + step]
  for (let at = from.at + step; !next && at >= 0 && at <= carrying.rows.length; at += step) {
    next = stopsAt(carrying, at).at(step === 1 ? 0 : -1)
  }
  return next ?? from
}

/** A point, from the upper left corner of the row `at`, and the height of that row. */
export type PointInRow = {
  readonly at: number
  readonly x: number
  readonly y: number
  readonly height: number
}

/**
 * Behind the last child of a folder, the pointer's x decides the level of the drop. A folder that is moved
 * among others, and a row that is still over its own place, go no deeper there than they lie.
 */
export function placeAtPoint<Item>(carrying: Carrying<Item>, { at, x, y, height }: PointInRow) {
  const { rows, carried } = carrying
  const isInRow = rows[at]?.isOpen !== undefined && y > EDGE_PX && y < height - EDGE_PX
  if (isInRow) return placesAt(carrying, at).find(({ slot }) => !slot)
  const gaps = placesAt(carrying, y < height / 2 ? at : at + 1).filter(({ slot }) => slot)
  const deepest = carried.isOpen !== undefined || rows[at] === carried ? carried.level : Infinity
  const isReached = ({ slot }: DropPlace<Item>) =>
    slot!.level <= deepest && x >= sidebarRowInset('item', slot!.level) - 8
  return (y <= height + REACH_PX && gaps.find(isReached)) || gaps.at(-1)
}
