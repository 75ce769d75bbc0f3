/*
 * Lets rows be dragged into a new order by a handle. The ids go to the hook that supplies the drag
 * context's props and reports the new order, and to the sortable context in which each row finds
 * itself. Rows are drawn from items alone, so they move only once the caller passes the items back
 * reordered.
 */
import { DndContext } from '@dnd-kit/core'
import { SortableContext, useSortable } from '@dnd-kit/sortable'
import DragDropVerticalIcon from '@hugeicons/core-free-icons/DragDropVerticalIcon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { useSortableList } from '@pages/foundation/kit/drag/use-sortable-list'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { AnimatedList } from './animated-list'

/**
 * The id is both React key and drag id, so it must be unique in the list.
 */
type Row = { readonly id: number; readonly name: string }

type SortableListProps<Item> = {
  readonly items: readonly Item[]
  /** Gets the ids of all items in their new order. */
  readonly onReorder: (ids: number[]) => void
  readonly renderItem: (item: Item, index: number) => ReactNode
}

/** No row moves during a drag: a line shows where the dragged one will land. */
export function SortableList<Item extends Row>({
  items,
  onReorder,
  renderItem,
}: SortableListProps<Item>) {
  // Must match the order of the rendered rows, since dnd-kit takes a row's index from this array.
  const ids = items.map(item => item.id)
  const { dndContextProps } = useSortableList(ids, onReorder)
  return (
    <DndContext {...dndContextProps}>
      <SortableContext items={ids}>
        <AnimatedList className="gap-1">
          {items.map((item, index) => (
            <SortableListItem key={item.id} item={item}>
              {renderItem(item, index)}
            </SortableListItem>
          ))}
        </AnimatedList>
      </SortableContext>
    </DndContext>
  )
}

/**
 * The whole row is a drop target, but only the handle starts a drag, which leaves the row's
 * content free for clicks and typing. The transform from useSortable is not applied, so the row
 * stays in place.
 */
function SortableListItem({
  item,
  children,
}: {
  readonly item: Row
  readonly children: ReactNode
}) {
  const { t } = useTranslation()
  // Its attributes bring a role description of their own, so the translated one must come after
  // them in the button.
  const sortable = useSortable({ id: item.id })
  // The line marks the landing side: dragging row 0 over row 2 draws it below row 2, and row 2
  // over row 0 draws it above row 0.
  const { isDragging, isOver, activeIndex, index } = sortable
  return (
    <div
      ref={sortable.setNodeRef}
      className={`relative -ms-6 flex rounded-md ${isDragging ? 'bg-muted opacity-60' : ''}`}
    >
      {isOver && !isDragging && (
        <div
          className={`absolute inset-x-0 h-0.5 rounded-full bg-primary ${activeIndex < index ? '-bottom-0.75' : '-top-0.75'}`}
        />
      )}
      <button
        type="button"
        ref={sortable.setActivatorNodeRef}
        aria-label={t('timeSystem.editor.reorder', { name: item.name })}
        className="grid h-8 w-6 flex-none cursor-grab touch-none place-items-center rounded-sm text-muted-foreground active:cursor-grabbing"
        {...sortable.attributes}
        aria-roledescription={t('ui.sortable.item')}
        {...sortable.listeners}
      >
        <LineIcon icon={DragDropVerticalIcon} />
      </button>
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  )
}
