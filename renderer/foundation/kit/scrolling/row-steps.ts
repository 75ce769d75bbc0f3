import type {
  CollisionDetection,
  DroppableContainer,
  KeyboardCoordinateGetter,
} from '@dnd-kit/core'
import { hasSortableData } from '@dnd-kit/sortable'

const indexOf = ({ data }: DroppableContainer) => data.current?.sortable.index

type Rects = Parameters<CollisionDetection>[0]['droppableRects']

/** The rows in order, and the index of the one nearest to a vertical position. */
export function measureRows(
  containers: readonly DroppableContainer[],
  rects: Rects,
  height: number,
) {
  const rows = containers
    .filter(hasSortableData)
    // not by position: they may still be animated after the last drop
    .sort((a, b) => indexOf(a) - indexOf(b))
    .flatMap(({ id }) => (rects.has(id) ? [{ id, rect: rects.get(id)! }] : []))
  const distances = rows.map(({ rect }) => Math.abs(rect.top - height))
  return { rows, nearest: distances.indexOf(Math.min(...distances)) }
}

const STEPS: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 }

/** Each arrow key moves a row past one other. */
export const stepPastRow: KeyboardCoordinateGetter = (event, { context, currentCoordinates }) => {
  const { collisionRect, droppableContainers, droppableRects } = context
  const step = STEPS[event.code]
  if (!step || !collisionRect) return undefined
  event.preventDefault()
  const { top } = collisionRect
  const { rows, nearest } = measureRows(droppableContainers.getEnabled(), droppableRects, top)
  const next = rows[nearest + step]
  return next && { ...currentCoordinates, y: next.rect.top }
}

/** The row that was reached by keyboard. A tall row covers the centres of several, so this doesn't compare centres. */
export const findReachedRow: CollisionDetection = args => {
  const { collisionRect, droppableContainers, droppableRects } = args
  const { rows, nearest } = measureRows(droppableContainers, droppableRects, collisionRect.top)
  return rows.slice(nearest, nearest + 1).map(({ id }) => ({ id }))
}
