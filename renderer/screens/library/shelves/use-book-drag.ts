import {
  type CollisionDetection,
  type DndContextProps,
  type DragMoveEvent,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { CaretKeepingSensor } from '@pages/foundation/kit/drag/caret-keeping-sensor'
import { useSortableSpeech } from '@pages/foundation/kit/drag/use-sortable-speech'
import type { ProjectPlacement } from '@shared/library/library-placement'
import { type RefObject, useState } from 'react'
import type { ShelfGap } from '../data/use-shelf-gaps'
import { dropTargetAt } from './drop-target-at'
import { gapsAfterPush, resolveShelfDrop, type ShelfDrop } from './shelf-drop'

const POINTER_OPTIONS = { activationConstraint: { distance: 6 } }

type Options = {
  readonly root: RefObject<HTMLElement | null>
  readonly projects: readonly LibraryProject[]
  readonly onPlace: (placement: ProjectPlacement) => void
  readonly onPush: (gaps: readonly ShelfGap[]) => void
}

/** The dragged book, what dropping it would do, and the props of the `DndContext`. */
export function useBookDrag({ root, projects, onPlace, onPush }: Options) {
  const [draggedId, setDraggedId] = useState<unknown>(null)
  const [drop, setDrop] = useState<ShelfDrop | null>(null)
  const find = (id: unknown) => projects.find(project => project.id === id)

  const collisionDetection: CollisionDetection = ({ active, pointerCoordinates: point }) => {
    const under = root.current && point && dropTargetAt(root.current, point, active.id)
    return under ? [{ id: 'shelf', data: { under } }] : []
  }
  const dropOf = ({ active, collisions, delta }: DragMoveEvent) => {
    const book = find(active.id)
    return book
      ? resolveShelfDrop(projects, book, collisions?.[0]?.data?.under ?? null, delta.x)
      : null
  }
  const endDrag = () => {
    setDraggedId(null)
    setDrop(null)
  }
  const dndProps: DndContextProps = {
    // A book is dragged with the pointer alone.
    accessibility: useSortableSpeech(() => null),
    sensors: useSensors(useSensor(CaretKeepingSensor, POINTER_OPTIONS)),
    collisionDetection,
    onDragStart: ({ active }) => setDraggedId(active.id),
    onDragMove: event => {
      const next = dropOf(event)
      if (JSON.stringify(next) !== JSON.stringify(drop)) setDrop(next)
    },
    onDragEnd: event => {
      const final = dropOf(event)
      endDrag()
      if (final?.kind === 'place') return onPlace(final)
      if (!final) return
      const gaps = gapsAfterPush(
        find(final.projectId)!,
        find(event.active.data.current?.nextInRowId),
        final.offset,
      )
      if (gaps.length > 0) onPush(gaps)
    },
    onDragCancel: endDrag,
  }
  return { dragged: find(draggedId), drop, dndProps }
}
