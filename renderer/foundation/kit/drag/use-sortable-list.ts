import {
  closestCenter,
  type DndContextProps,
  type DragEndEvent,
  type DragOverEvent,
  type DragStartEvent,
  type UniqueIdentifier,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { arrayMove } from '@dnd-kit/sortable'
import { useState } from 'react'
import { findReachedRow, stepPastRow } from '../scrolling/row-steps'
import { CaretKeepingSensor } from './caret-keeping-sensor'
import { onlyVertical } from './only-vertical'
import { QuickKeySensor } from './quick-key-sensor'
import { SCROLL_AT_EDGE } from './scroll-at-edge'
import { useSortableSpeech } from './use-sortable-speech'

const modifiers = [onlyVertical]

/** The drag state of a list that shows with a line where the dragged item will land. */
export function useSortableList<Id extends string | number>(
  ids: readonly Id[],
  onReorder: (ids: Id[]) => void,
) {
  const [activeId, setActiveId] = useState<UniqueIdentifier | null>(null)
  const [overId, setOverId] = useState<UniqueIdentifier | null>(null)
  const sensors = useSensors(
    useSensor(CaretKeepingSensor, { activationConstraint: { distance: 6 } }),
    useSensor(QuickKeySensor, { coordinateGetter: stepPastRow }),
  )
  const placeOf = (id: UniqueIdentifier | null) => ids.findIndex(one => String(one) === String(id))
  const clear = () => {
    setActiveId(null)
    setOverId(null)
  }

  const from = placeOf(activeId)
  const to = placeOf(overId)
  const isBetween = from >= 0 && to >= 0 && from !== to
  const isMovingDown = isBetween && from < to
  const accessibility = useSortableSpeech(({ over }) => (over ? placeOf(over.id) + 1 : null))
  const dndContextProps: DndContextProps = {
    accessibility,
    sensors,
    modifiers,
    autoScroll: SCROLL_AT_EDGE,
    collisionDetection: args =>
      args.pointerCoordinates ? closestCenter(args) : findReachedRow(args),
    onDragStart: ({ active }: DragStartEvent) => setActiveId(active.id),
    onDragOver: ({ over }: DragOverEvent) => setOverId(over?.id ?? null),
    onDragCancel: clear,
    onDragEnd: ({ active, collisions }: DragEndEvent) => {
      clear()
      // `over` is updated a moment after `collisions`, and a quick key drops earlier
      const [start, end] = [placeOf(active.id), placeOf(collisions?.[0]?.id ?? null)]
      if (start >= 0 && end >= 0 && start !== end) onReorder(arrayMove([...ids], start, end))
    },
  }
  return {
    activeId,
    isDragActive: activeId !== null,
    isMovingDown,
    dropIndicatorIndex: isBetween ? to + (isMovingDown ? 1 : 0) : null,
    dndContextProps,
  }
}
