import {
  type DragEndEvent,
  type DragOverEvent,
  type DragStartEvent,
  type UniqueIdentifier,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { useState } from 'react'
import { CaretKeepingSensor } from '../drag/caret-keeping-sensor'
import { onlyVertical } from '../drag/only-vertical'
import { QuickKeySensor } from '../drag/quick-key-sensor'
import { useSortableSpeech } from '../drag/use-sortable-speech'
import { stepPastRow } from '../scrolling/row-steps'
import { dropZoneIndex, findDropTarget, moveIntoGap } from './grouped-sortable'

/** Up or down: who moves sideways selects words in a field of the row. */
const DRAG_STARTS_AFTER_PX = { y: 6 }

const modifiers = [onlyVertical]

type GroupId = string | number | null

export interface GroupedSortableOptions<Item extends { id: UniqueIdentifier }> {
  items: readonly Item[]
  getRowGroupId?: (item: Item) => GroupId | undefined
  onReorder?: (ids: Item['id'][]) => void
  /** Handles the drop; the list then does not reorder itself. */
  onDropAtIndex?: (id: Item['id'], gap: number) => void
  isDropIndexEnabled?: (id: Item['id'], gap: number) => boolean
  keyboardSorting?: boolean
}

/** The drag state of a list whose rows may belong to groups and which can be dropped on in every gap. */
export function useGroupedSortable<Item extends { id: UniqueIdentifier }>({
  items,
  getRowGroupId,
  onReorder,
  onDropAtIndex,
  isDropIndexEnabled,
  keyboardSorting = false,
}: GroupedSortableOptions<Item>) {
  const [activeId, setActiveId] = useState<Item['id'] | null>(null)
  const [hoveredGroupId, setHoveredGroupId] = useState<GroupId>(null)

  const pointer = useSensor(CaretKeepingSensor, {
    activationConstraint: { distance: DRAG_STARTS_AFTER_PX },
  })
  const keyboard = useSensor(QuickKeySensor, { coordinateGetter: stepPastRow })
  const sensors = useSensors(pointer, keyboardSorting ? keyboard : null)

  const groups = items.map(item => getRowGroupId?.(item) ?? null)
  const indexOf = (id: UniqueIdentifier | null) => items.findIndex(item => item.id === id)
  const activeIndex = indexOf(activeId)
  const activeGroupId = groups[activeIndex] ?? null
  const isDragActive = activeId !== null

  const rowVisualStates = groups.map((groupId, at) => {
    const isGroupHoverTarget = isDragActive && groupId !== null && groupId === hoveredGroupId
    return {
      groupId,
      isGroupHoverTarget,
      isGroupHoverStart: isGroupHoverTarget && groups[at - 1] !== groupId,
      isGroupHoverEnd: isGroupHoverTarget && groups[at + 1] !== groupId,
    }
  })

  const isAllowed = (id: Item['id'], gap: number) => isDropIndexEnabled?.(id, gap) ?? true

  const clear = () => {
    setActiveId(null)
    setHoveredGroupId(null)
  }

  const handleDragOver = ({ over }: DragOverEvent) => {
    const gap = dropZoneIndex(over)
    const around =
      gap === null ? [groups[indexOf(over?.id ?? null)]] : [groups[gap - 1], groups[gap]]
    const isInGroup = activeGroupId !== null && around.every(group => group === activeGroupId)
    setHoveredGroupId(isInGroup ? activeGroupId : null)
  }

  const handleDragEnd = ({ active, collisions }: DragEndEvent) => {
    clear()
    const from = indexOf(active.id)
    // `over` is updated a moment after `collisions`, and a quick key drops earlier
    const gap = dropZoneIndex(collisions?.[0]?.data?.droppableContainer)
    const id = items[from]?.id
    if (id === undefined || gap === null || !isAllowed(id, gap)) return
    if (onDropAtIndex) return onDropAtIndex(id, gap)
    const ids = items.map(item => item.id)
    const next = moveIntoGap(ids, from, gap)
    if (next.some((each, at) => each !== ids[at])) onReorder?.(next)
  }

  const accessibility = useSortableSpeech(({ active, over }) => {
    const gap = dropZoneIndex(over)
    return gap === null || gap > indexOf(active.id) ? gap : gap + 1
  })

  return {
    accessibility,
    activeId,
    activeItem: items[activeIndex],
    activeIndex,
    activeGroupId,
    hoveredGroupId,
    isDragActive,
    rowVisualStates,
    sensors,
    modifiers,
    collisionDetection: findDropTarget,
    canDropAtIndex: (gap: number) => activeId !== null && isAllowed(activeId, gap),
    handleDragStart({ active }: DragStartEvent) {
      // The press focused a field of the row, where the next press would select text. Without any focus, what is typed
      // for that field would go into the text of the page.
      const field = document.activeElement?.closest('input, textarea')
      field?.closest<HTMLElement>('.grouped-row')?.focus({ preventScroll: true })
      setActiveId(active.id)
      setHoveredGroupId(groups[indexOf(active.id)] ?? null)
    },
    handleDragOver,
    handleDragCancel: clear,
    handleDragEnd,
  }
}
