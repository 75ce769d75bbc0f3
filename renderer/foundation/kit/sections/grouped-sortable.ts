import {
  type CollisionDetection,
  closestCenter,
  type DroppableContainer,
  pointerWithin,
} from '@dnd-kit/core'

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

/** Finds the gap the pointer means: the zone below it, else the nearer edge of the row below it. */
export const findDropTarget: CollisionDetection = args => {
  const { active, droppableContainers, droppableRects, pointerCoordinates } = args
  const zones = droppableContainers.filter(container => dropZoneIndex(container) !== null)
  if (!pointerCoordinates || zones.length === 0) return closestCenter(args)

  const zoneHits = pointerWithin({ ...args, droppableContainers: zones })
  if (zoneHits.length > 0) return zoneHits

  const rows = droppableContainers.filter(container => dropZoneIndex(container) === null)
  const [rowHit] = pointerWithin({ ...args, droppableContainers: rows })
  const rect = rowHit && droppableRects.get(rowHit.id)
  if (!rowHit || !rect) return closestCenter(args)
  if (rowHit.id === active.id) return [rowHit]

  const row = rows.find(container => container.id === rowHit.id)
  const isLowerHalf = pointerCoordinates.y > rect.top + rect.height / 2
  const gap = Number(row?.data.current?.sortable?.index ?? 0) + (isLowerHalf ? 1 : 0)
  const zone = zones.find(container => dropZoneIndex(container) === gap)
  return zone ? [{ id: zone.id }] : [rowHit]
}
