import {
  type CollisionDetection,
  closestCenter,
  type DroppableContainer,
  pointerWithin,
} from '@dnd-kit/core'
import { measureRows } from '../scrolling/row-steps'

export const DROP_ZONE_TYPE = 'grouped-sortable-drop-zone'

export const dropZoneId = (prefix: string, index: number) => `${prefix}-drop-zone-${index}`

/** Gap 0 lies before the first row, gap n after the n-th. */
export function dropZoneIndex(container: Pick<DroppableContainer, 'data'> | null | undefined) {
  const data = container?.data.current
  return data?.type === DROP_ZONE_TYPE ? Number(data.index) : null
}

/** The list after one item has moved into a gap. */
export function moveIntoGap<Item>(items: readonly Item[], from: number, gap: number) {
  const moved = [...items]
  const taken = moved.splice(from, 1)
  moved.splice(gap > from ? gap - 1 : gap, 0, ...taken)
  return moved
}

/**
 * Finds the gap to drop into. For the pointer it is the drop zone below it, else the nearer edge of the row below it;
 * for the keyboard, the far side of the row that was reached.
 */
export const findDropTarget: CollisionDetection = args => {
  const { active, collisionRect, droppableContainers, droppableRects, pointerCoordinates } = args
  const { rows, nearest } = measureRows(droppableContainers, droppableRects, collisionRect.top)
  const own = rows.findIndex(({ id }) => id === active.id)
  const zones = droppableContainers.filter(container => dropZoneIndex(container) !== null)
  const beside = (row: number, isBelow: boolean) =>
    row === own
      ? [{ id: active.id }]
      : zones
          .filter(zone => dropZoneIndex(zone) === row + Number(isBelow))
          .map(droppableContainer => ({ id: droppableContainer.id, data: { droppableContainer } }))
  if (!pointerCoordinates) return beside(nearest, nearest > own)

  const zoneHits = pointerWithin({ ...args, droppableContainers: zones })
  if (zoneHits.length > 0) return zoneHits
  const [hit] = pointerWithin(args)
  const row = rows.findIndex(({ id }) => id === hit?.id)
  if (row < 0) return closestCenter({ ...args, droppableContainers: zones })
  const { top, height } = rows[row]!.rect
  return beside(row, pointerCoordinates.y > top + height / 2)
}
