/*
 * Draws sortable rows with drop zones around them: n rows get n + 1 zones, numbered from 0. The
 * drag state and its handlers belong to the `list` that the caller made; here they are only wired
 * to the drag context. A zone registers under its index, and collision detection and the drop
 * handler read that index back to learn where a row should go.
 */
import { DndContext, type UniqueIdentifier, useDroppable } from '@dnd-kit/core'
import { SortableContext } from '@dnd-kit/sortable'
import { Fragment, type ReactNode } from 'react'
import { SCROLL_AT_EDGE } from '../drag/scroll-at-edge'
import { DROP_ZONE_TYPE, dropZoneId } from './grouped-sortable'
import type { useGroupedSortable } from './use-grouped-sortable'
import './grouped-sortable.css'

type GroupedSortableGapsProps<Item extends { id: UniqueIdentifier }> = {
  /**
   * Must be made from the same `items` in the same order, as its gap numbers count positions in
   * them.
   */
  readonly list: ReturnType<typeof useGroupedSortable<Item>>
  readonly items: readonly Item[]
  readonly dropZoneIdPrefix: string
  readonly className?: string
  readonly renderRow: (item: Item, index: number) => ReactNode
  /** What follows the pointer. */
  readonly overlay?: ReactNode
}

/** While something is dragged all rows stay where they are; the gaps show where it will land. */
const stayInPlace = () => null

/** The rows of a sortable list, with a place to drop before, between and behind them. */
export function GroupedSortableGaps<Item extends { id: UniqueIdentifier }>({
  list,
  items,
  dropZoneIdPrefix,
  className,
  renderRow,
  overlay,
}: GroupedSortableGapsProps<Item>) {
  // With three rows, zone 3 is the end; with none, zone 0 is both the start and the end.
  const zone = (index: number) => (
    <GroupedDropZone
      id={dropZoneId(dropZoneIdPrefix, index)}
      index={index}
      isEnd={index === items.length}
      canDrop={list.canDropAtIndex(index)}
    />
  )
  return (
    <DndContext
      accessibility={list.accessibility}
      sensors={list.sensors}
      modifiers={list.modifiers}
      autoScroll={SCROLL_AT_EDGE}
      collisionDetection={list.collisionDetection}
      onDragStart={list.handleDragStart}
      onDragOver={list.handleDragOver}
      onDragCancel={list.handleDragCancel}
      onDragEnd={list.handleDragEnd}
    >
      <SortableContext items={items.map(({ id }) => id)} strategy={stayInPlace}>
        <div className={className}>
          {zone(0)}
          {items.map((item, at) => (
            <Fragment key={item.id}>
              {renderRow(item, at)}
              {zone(at + 1)}
            </Fragment>
          ))}
        </div>
      </SortableContext>
      {overlay}
    </DndContext>
  )
}

type GroupedDropZoneProps = {
  readonly id: string
  readonly index: number
  readonly isEnd: boolean
  readonly canDrop: boolean
}

/**
 * A zone that can't be dropped on is still registered and can still be hit. It only lacks the
 * marks, and the list's `handleDragEnd` does the refusing.
 */
function GroupedDropZone({ id, index, isEnd, canDrop }: GroupedDropZoneProps) {
  // The type tells zones from rows, which are droppable in the same context.
  const { setNodeRef, isOver } = useDroppable({ id, data: { type: DROP_ZONE_TYPE, index } })
  // React would write `false` as the text "false" in a data attribute, so `undefined` is used to
  // leave the attribute out.
  return (
    <div className="grouped-gap" data-over={(canDrop && isOver) || undefined}>
      <div ref={setNodeRef} data-end={isEnd || undefined} data-enabled={canDrop || undefined} />
    </div>
  )
}
