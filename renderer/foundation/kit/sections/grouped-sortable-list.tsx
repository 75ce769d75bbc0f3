/*
 * Lists rows that are dragged by a handle or by their whole surface, and lights up the group a
 * dragged row hovers over. `useGroupedSortable` keeps the drag state, and `GroupedSortableGaps`
 * lays out the rows that `renderRow` makes and the gaps between them. Each row registers itself as
 * sortable and puts the drag listeners on its grip. The row itself stays in place during a drag,
 * while a small label follows the pointer.
 */
import { DragOverlay, type UniqueIdentifier } from '@dnd-kit/core'
import { useSortable } from '@dnd-kit/sortable'
import DragDropVerticalIcon from '@hugeicons/core-free-icons/DragDropVerticalIcon'
import type { PointerEvent, ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { LineIcon } from '../../icons/line-icon'
import { useTranslation } from '../../texts/translate'
import { Button } from '../button'
import { mergeClassNames } from '../class-names'
import { GroupedSortableGaps } from './grouped-sortable-gaps'
import { type GroupedSortableOptions, useGroupedSortable } from './use-grouped-sortable'

/**
 * `isDragging` is true for the dragged row alone, `isDragActive` for all rows as long as a drag
 * lasts.
 */
type DragFlags = {
  readonly isDragging: boolean
  readonly isDragActive: boolean
  readonly isGroupHoverTarget: boolean
}

type Grip = {
  /** The part of a row that starts a drag. */
  readonly dragMode?: 'handle' | 'row'
  readonly dragHandleAriaLabel: string
  /** Presses on this part of a row are for the list around this one. */
  readonly dragExcludeSelector?: string
}

/**
 * `keyboardSorting` can't be passed, as this list always turns it on.
 */
type GroupedSortableListProps<Item extends { id: UniqueIdentifier }> = Grip &
  Omit<GroupedSortableOptions<Item>, 'keyboardSorting'> & {
    readonly renderItem: (item: Item, flags: DragFlags) => ReactNode
    /** What follows the pointer while the row is dragged. */
    readonly nameOf?: (item: Item) => string
    /**
     * Begins the ids of the gaps: "scenes" gives "scenes-drop-zone-2" for gap 2. Rows share the
     * context with the gaps, so no row may have such an id.
     */
    readonly dropZoneIdPrefix: string
    readonly className?: string
    readonly rowClassName?: string | ((item: Item, index: number) => string)
  }

const ABOVE_ALL = 70

/**
 * Rows that can be reordered by dragging. While a row is dragged over a group, all rows of the group are highlighted.
 */
export function GroupedSortableList<Item extends { id: UniqueIdentifier }>({
  renderItem,
  nameOf,
  dropZoneIdPrefix,
  className,
  rowClassName,
  dragMode,
  dragHandleAriaLabel,
  dragExcludeSelector,
  ...options
}: GroupedSortableListProps<Item>) {
  const list = useGroupedSortable({ ...options, keyboardSorting: true })
  const { activeId, activeItem, isDragActive } = list
  // A highlighted group looks like one block. If it spans rows 2 to 4, row 2 keeps its round top,
  // row 4 its round bottom, and row 3 has neither; rows outside it are round at both ends.
  const renderRow = (item: Item, at: number) => {
    const { isGroupHoverTarget, isGroupHoverStart, isGroupHoverEnd } = list.rowVisualStates[at]!
    return (
      <GroupedSortableRow
        {...{ dragMode, dragHandleAriaLabel, dragExcludeSelector, isGroupHoverTarget }}
        id={item.id}
        className={mergeClassNames(
          (!isGroupHoverTarget || isGroupHoverStart) && 'rounded-t-md',
          (!isGroupHoverTarget || isGroupHoverEnd) && 'rounded-b-md',
          typeof rowClassName === 'function' ? rowClassName(item, at) : rowClassName,
        )}
      >
        {renderItem(item, { isDragging: item.id === activeId, isDragActive, isGroupHoverTarget })}
      </GroupedSortableRow>
    )
  }
  // The overlay stays mounted between drags and only its content comes and goes.
  const overlay = (
    <DragOverlay zIndex={ABOVE_ALL} dropAnimation={null}>
      {activeItem && <MovingItem name={nameOf?.(activeItem)} />}
    </DragOverlay>
  )
  // A portal keeps React's context, so the overlay still belongs to the drag context although its
  // element hangs on the body, away from anything that would clip it.
  return (
    <GroupedSortableGaps
      {...{ list, dropZoneIdPrefix, className, renderRow }}
      items={options.items}
      overlay={createPortal(overlay, document.body)}
    />
  )
}

/**
 * An empty name gets the general text too, not just a missing one.
 */
function MovingItem({ name }: { readonly name?: string }) {
  const { t } = useTranslation()
  return (
    <span className="popup inline-block max-w-48 truncate px-2 py-1 text-xs">
      {name || t('sidebar.drag.moving')}
    </span>
  )
}

type GroupedSortableRowProps = Grip & {
  readonly id: UniqueIdentifier
  readonly isGroupHoverTarget: boolean
  readonly className: string
  readonly children: ReactNode
}

function GroupedSortableRow({
  id,
  dragMode = 'handle',
  dragHandleAriaLabel,
  dragExcludeSelector,
  isGroupHoverTarget,
  className,
  children,
}: GroupedSortableRowProps) {
  const { t } = useTranslation()
  const isOwnHandle = dragMode === 'row'
  const { attributes, listeners, setNodeRef, setActivatorNodeRef, isDragging } = useSortable({
    id,
    // a row holds fields, which a button may not
    attributes: isOwnHandle ? { role: 'group' } : undefined,
  })
  // The two labels come last so that they replace what `attributes` holds under the same names.
  const grip = {
    ...attributes,
    ...listeners,
    'aria-roledescription': t('ui.sortable.item'),
    'aria-label': dragHandleAriaLabel,
  }
  // Used in row mode only, where it takes the place of the sensor's own `onPointerDown`; the other
  // listeners in `grip` stay as they are.
  const pickUp = (event: PointerEvent) => {
    const target = event.target as Element
    // React also bubbles presses up from the row's popovers. In a focused field, dragging selects text.
    if (!event.currentTarget.contains(target) || target.matches(':is(input, textarea):focus'))
      return
    // For nested lists: a press on the excluded part bubbles on to the outer list, and any other
    // press is stopped here, or both lists would start a drag. `closest` also looks above the row,
    // so the selector must match nothing around it.
    if (dragExcludeSelector) {
      if (target.closest(dragExcludeSelector)) return
      event.stopPropagation()
    }
    listeners?.onPointerDown?.(event)
  }
  // The hook looks for the class `grouped-row` to move the focus out of a field when a drag
  // starts, so the class has to stay on this element.
  return (
    <div
      ref={row => {
        // The row is what gets measured in both modes; it is the activator only in row mode, else
        // the button is.
        setNodeRef(row)
        if (isOwnHandle) setActivatorNodeRef(row)
      }}
      className={mergeClassNames('grouped-row', className)}
      data-mode={dragMode}
      data-dragging={isDragging || undefined}
      data-in-group={isGroupHoverTarget || undefined}
      {...(isOwnHandle && { ...grip, onPointerDown: pickUp })}
    >
      {!isOwnHandle && (
        <Button
          ref={setActivatorNodeRef}
          variant="ghost"
          size="iconXs"
          className="grouped-row-handle cursor-grab"
          {...grip}
        >
          <LineIcon icon={DragDropVerticalIcon} size={14} />
        </Button>
      )}
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  )
}
