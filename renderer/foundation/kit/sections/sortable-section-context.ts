import type { useSortable } from '@dnd-kit/sortable'
import { createContext } from 'react'

type Sortable = ReturnType<typeof useSortable>

export interface SortableSection
  extends Pick<Sortable, 'attributes' | 'listeners' | 'setActivatorNodeRef' | 'isDragging'> {
  id: string
  /** Some section of the stack is being dragged, this one or another. */
  isDragActive: boolean
}

/** The drag handle's props for the header of a section. */
export const SortableSectionContext = createContext<SortableSection | null>(null)
