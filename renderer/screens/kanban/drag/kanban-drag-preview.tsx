import { DragOverlay } from '@dnd-kit/core'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import type { KanbanCard } from '@shared/planning/kanban-board'
import { createPortal } from 'react-dom'

/** Follows the pointer, outside the column that would clip the card. */
export const KanbanDragPreview = ({ card }: { readonly card: KanbanCard }) =>
  createPortal(
    <DragOverlay dropAnimation={null} className="cursor-grabbing">
      <div className="popup grid w-64 gap-2 p-3">
        <p className="truncate font-semibold">{card.title}</p>
        <Skeleton className="h-2" />
        <Skeleton className="h-2 w-5/6" />
        <Skeleton className="h-2 w-1/2" />
      </div>
    </DragOverlay>,
    document.body,
  )
