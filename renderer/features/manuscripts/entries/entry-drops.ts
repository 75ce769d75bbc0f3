import {
  type Collision,
  type CollisionDetection,
  closestCorners,
  type DroppableContainer,
  pointerWithin,
} from '@dnd-kit/core'
import type { EntryPlace } from '@pages/foundation/data/manuscripts/entry-order'

export const ENTRY_DRAG = 'manuscript-entry'
export const SECTION_DROP = 'manuscript-section'

export const isManuscriptDrop = (type: unknown) => type === ENTRY_DRAG || type === SECTION_DROP

/**
 * Where in the manuscript panel a segment or an entry would land: beside a row, or at a section's end. At the name of a
 * section that is before its first row, where the end may be out of sight.
 */
export const findManuscriptDrop: CollisionDetection = args => {
  const { active, pointerCoordinates, collisionRect, droppableRects } = args
  const dragged = active.data.current?.type
  if (dragged !== 'segment' && dragged !== ENTRY_DRAG) return []
  const droppableContainers = args.droppableContainers.filter(({ data }) =>
    isManuscriptDrop(data.current?.type),
  )
  const found = (pointerCoordinates ? pointerWithin : closestCorners)({
    ...args,
    droppableContainers,
  }).map(({ data }): DroppableContainer => data?.droppableContainer)
  const isRow = ({ data }: DroppableContainer) => data.current?.type === ENTRY_DRAG
  const sectionOf = ({ data }: DroppableContainer) => data.current?.sectionId
  const topOf = ({ id }: DroppableContainer) => droppableRects.get(id)?.top ?? 0
  const [nearest] = found
  const rowBelow = (y: number) =>
    droppableContainers
      .filter(each => isRow(each) && nearest && sectionOf(each) === sectionOf(nearest))
      .sort((a, b) => topOf(a) - topOf(b))
      .find(each => topOf(each) > y)
  const target =
    (pointerCoordinates && (found.find(isRow) ?? rowBelow(pointerCoordinates.y))) || nearest
  const rect = target && droppableRects.get(target.id)
  if (!target || !rect) return []
  if (target.id === active.id) return [{ id: target.id }]
  const { sectionId, entryId } = target.data.current ?? {}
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
