import { DragOverlay } from '@dnd-kit/core'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { deriveNoteLabel } from '@shared/content/note-label'
import type { KanbanCard } from '@shared/planning/kanban-board'
import { createPortal } from 'react-dom'

/** A note's title follows its text, which saves patch into the board. */
export const titleOfCard = (card: KanbanCard) =>
  card.entityType === 'note' ? deriveNoteLabel(card.content, card.id) : card.title

/** Follows the pointer, outside the column that would clip the card. */
export const KanbanDragPreview = ({ card }: { readonly card: KanbanCard }) =>
  createPortal(
    <DragOverlay dropAnimation={null} className="cursor-grabbing">
      <div className="popup grid w-64 gap-2 p-3">
        <p className="truncate font-semibold">{titleOfCard(card)}</p>
        <Skeleton className="h-2" />
        <Skeleton className="h-2 w-5/6" />
        <Skeleton className="h-2 w-1/2" />
      </div>
    </DragOverlay>,
    document.body,
  )
