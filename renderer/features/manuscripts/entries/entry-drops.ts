import {
  type Collision,
  type CollisionDetection,
  closestCorners,
  pointerWithin,
} from '@dnd-kit/core'
import type { EntryPlace } from '@pages/foundation/data/manuscripts/entry-order'

export const ENTRY_DRAG = 'manuscript-entry'
export const SECTION_DROP = 'manuscript-section'

export const isManuscriptDrop = (type: unknown) => type === ENTRY_DRAG || type === SECTION_DROP

/** Where in the manuscript panel a segment or an entry would land: beside a row, or at a section's end. */
export const findManuscriptDrop: CollisionDetection = args => {
  const { active, pointerCoordinates, collisionRect, droppableRects } = args
  const dragged = active.data.current?.type
  if (dragged !== 'segment' && dragged !== ENTRY_DRAG) return []
  const droppableContainers = args.droppableContainers.filter(({ data }) =>
    isManuscriptDrop(data.current?.type),
  )
  const dataOf = ({ data }: Collision) => data?.droppableContainer.data.current
  const found = (pointerCoordinates ? pointerWithin : closestCorners)({
    ...args,
    droppableContainers,
  })
  const target =
    (pointerCoordinates && found.find(each => dataOf(each).type === ENTRY_DRAG)) || found[0]
  const rect = target && droppableRects.get(target.id)
  if (!target || !rect) return []
  if (target.id === active.id) return [{ id: target.id }]
  const { sectionId, entryId } = dataOf(target)
  // By keyboard an entry moves past the row that it has reached.
  const isAfter = pointerCoordinates
    ? pointerCoordinates.y > rect.top + rect.height / 2
    : collisionRect.top > (droppableRects.get(active.id)?.top ?? 0)
  const place: EntryPlace = {
    sectionId,
    placement: entryId && { entryId, side: isAfter ? 'after' : 'before' },
  }
  return [{ id: target.id, data: { entryPlace: place } }]
}

export const entryPlaceOf = (collisions: readonly Collision[] | null): EntryPlace | undefined =>
  collisions?.[0]?.data?.entryPlace
