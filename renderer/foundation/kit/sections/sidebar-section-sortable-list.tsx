/*
 * Makes a sortable stack out of section ids. A section has no grip of its own: its listeners,
 * attributes and activator ref go into a context, and a header inside `renderSection` must put
 * them on its element to be draggable. The new order is only reported, so the caller has to pass
 * it back as `items`.
 */
import { useSortable } from '@dnd-kit/sortable'
import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/translate'
import { mergeClassNames } from '../class-names'
import { GroupedSortableGaps } from './grouped-sortable-gaps'
import { SortableSectionContext } from './sortable-section-context'
import { useGroupedSortable } from './use-grouped-sortable'

interface SidebarSectionSortableListProps {
  items: readonly string[]
  /**
   * Gets all ids in their new order, and only if it differs: with a, b, c, dropping a into gap 1
   * changes nothing, while gap 2 gives b, a, c.
   */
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
  // No group ids are given, so no rows are highlighted as a group.
  const sections = items.map(id => ({ id }))
  const list = useGroupedSortable({ items: sections, onReorder, keyboardSorting: true })
  return (
    <GroupedSortableGaps
      list={list}
      items={sections}
      dropZoneIdPrefix={dropZoneIdPrefix}
      className="flex flex-col gap-1"
      renderRow={({ id }) => (
        <div>
          <SortableSection id={id} isDragActive={list.isDragActive}>
            {renderSection(id)}
          </SortableSection>
          {renderAfterItem?.(id)}
        </div>
      )}
    />
  )
}

interface SortableSectionProps {
  id: string
  isDragActive: boolean
  children: ReactNode
}

/**
 * Only the section is measured and dimmed; what `renderAfterItem` draws stands outside this
 * element.
 */
function SortableSection({ id, isDragActive, children }: SortableSectionProps) {
  const { t } = useTranslation()
  const sortable = useSortable({
    id,
    attributes: { role: 'group', roleDescription: t('ui.sortable.section'), tabIndex: 0 },
  })
  const { attributes, listeners, setActivatorNodeRef, isDragging } = sortable
  return (
    <SortableSectionContext
      value={{ id, attributes, listeners, setActivatorNodeRef, isDragActive, isDragging }}
    >
      <div
        ref={sortable.setNodeRef}
        className={mergeClassNames('rounded-lg', isDragging && 'opacity-40')}
      >
        {children}
      </div>
    </SortableSectionContext>
  )
}
