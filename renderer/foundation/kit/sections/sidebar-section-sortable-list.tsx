import { DndContext, useDroppable } from '@dnd-kit/core'
import { SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { Fragment, type ReactNode } from 'react'
import { mergeClassNames } from '../class-names'
import { DROP_ZONE_TYPE, dropZoneId } from './grouped-sortable'
import { SortableSectionContext } from './sortable-section-context'
import { useGroupedSortable } from './use-grouped-sortable'

interface SidebarSectionSortableListProps {
  items: readonly string[]
  onReorder: (ids: string[]) => void
  renderSection: (id: string) => ReactNode
  /** Drawn below a section, before the next gap. */
  renderAfterItem?: (id: string) => ReactNode
  dropZoneIdPrefix: string
}

/** The sections of a side panel, which the writer drags into another order by their headers. */
export function SidebarSectionSortableList({
  items,
  onReorder,
  renderSection,
  renderAfterItem,
  dropZoneIdPrefix,
}: SidebarSectionSortableListProps) {
  const list = useGroupedSortable({
    items: items.map(id => ({ id })),
    onReorder,
    keyboardSorting: true,
  })
  const zone = (index: number) => (
    <SectionDropZone
      id={dropZoneId(dropZoneIdPrefix, index)}
      index={index}
      canDrop={list.canDropAtIndex(index)}
    />
  )
  return (
    <DndContext
      sensors={list.sensors}
      modifiers={list.modifiers}
      collisionDetection={list.collisionDetection}
      onDragStart={list.handleDragStart}
      onDragOver={list.handleDragOver}
      onDragCancel={list.handleDragCancel}
      onDragEnd={list.handleDragEnd}
    >
      <SortableContext items={[...items]} strategy={verticalListSortingStrategy}>
        <div className="flex flex-col gap-2">
          {zone(0)}
          {items.map((id, at) => (
            <Fragment key={id}>
              <div>
                <SortableSection id={id} isDragActive={list.isDragActive}>
                  {renderSection(id)}
                </SortableSection>
                {renderAfterItem?.(id)}
              </div>
              {zone(at + 1)}
            </Fragment>
          ))}
        </div>
      </SortableContext>
    </DndContext>
  )
}

interface SortableSectionProps {
  id: string
  isDragActive: boolean
  children: ReactNode
}

function SortableSection({ id, isDragActive, children }: SortableSectionProps) {
  const sortable = useSortable({
    id,
    attributes: { role: 'group', roleDescription: 'sortable section', tabIndex: 0 },
  })
  const { attributes, listeners, setActivatorNodeRef, isDragging } = sortable
  // While something is dragged all sections stay where they are; the gaps show where it will land.
  const style = isDragActive
    ? undefined
    : { transform: CSS.Transform.toString(sortable.transform), transition: sortable.transition }
  return (
    <SortableSectionContext
      value={{ id, attributes, listeners, setActivatorNodeRef, isDragActive, isDragging }}
    >
      <div
        ref={sortable.setNodeRef}
        style={style}
        className={mergeClassNames('rounded-lg', isDragging && 'bg-muted/50')}
      >
        {children}
      </div>
    </SortableSectionContext>
  )
}

interface SectionDropZoneProps {
  id: string
  index: number
  canDrop: boolean
}

function SectionDropZone({ id, index, canDrop }: SectionDropZoneProps) {
  const { setNodeRef, isOver } = useDroppable({ id, data: { type: DROP_ZONE_TYPE, index } })
  return (
    <div className="relative -my-1 h-0">
      <div
        ref={setNodeRef}
        className={mergeClassNames(
          'absolute inset-x-0 -top-2 z-10 h-4',
          !canDrop && 'pointer-events-none',
        )}
      >
        <div
          className={mergeClassNames(
            'absolute top-1/3 left-1/2 h-1 w-12 -translate-x-1/2 rounded-full bg-primary opacity-0 transition-opacity duration-100',
            canDrop && isOver && 'opacity-100',
          )}
        />
      </div>
    </div>
  )
}
