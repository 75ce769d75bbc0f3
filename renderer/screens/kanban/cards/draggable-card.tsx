import { useDraggable, useDroppable } from '@dnd-kit/core'
import { cardDragProps, isInteractiveCardTarget } from '@pages/foundation/kit/drag/card-drag'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useGoTo } from '@pages/workspace/navigation'
import { entityPath } from '@shared/content/entity-path'
import { type KanbanCard, kanbanCardKey } from '@shared/planning/kanban-board'
import { type KeyboardEvent, memo, useEffect, useRef } from 'react'
import { type FocusRequest, useBoard } from '../board-context'
import type { DragData } from '../drag/use-board-drag'
import { KanbanEntityCard, KanbanNoteCard } from './kanban-cards'

type DraggableCardProps = {
  readonly card: KanbanCard
  readonly isDragged: boolean
  readonly isDisabled: boolean
  readonly focusOn?: FocusRequest['on']
}

/** A click or Enter opens the card; the pointer drags it, and Space lifts it. */
export const DraggableCard = memo(function DraggableCard({
  card,
  isDragged,
  isDisabled: disabled,
  focusOn,
}: DraggableCardProps) {
  const { t } = useTranslation()
  const { liftCard, requestFocus, showImage } = useBoard()
  const goTo = useGoTo()
  const element = useRef<HTMLDivElement>(null)
  const name = card.title
  const data: DragData = { type: 'card', card, name, place: t('sidebar.drag.before', { name }) }
  const item = { id: `card-${kanbanCardKey(card)}`, data, disabled }
  const draggable = useDraggable(item)
  const droppable = useDroppable(item)

  useEffect(() => {
    if (focusOn !== 'card') return
    element.current?.focus()
    requestFocus(null)
  }, [focusOn, requestFocus])

  const open = () => {
    const { entityType, entityId } = card
    if (entityType === 'image') showImage(card)
    else if (entityType !== 'note') void goTo(entityPath(entityType, entityId))
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.target !== event.currentTarget || ![' ', 'Enter'].includes(event.key)) return
    event.preventDefault()
    if (event.key === ' ') liftCard(card)
    else open()
  }
  return (
    <div ref={droppable.setNodeRef} className="px-2 py-1">
      <div ref={draggable.setNodeRef} className={isDragged ? 'opacity-40' : undefined}>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the drag props give it its role */}
        <div
          ref={element}
          {...cardDragProps(draggable, name)}
          className="rounded-md"
          data-kanban-card="true"
          data-card-interactive="true"
          onKeyDown={onKeyDown}
          onClick={({ target, currentTarget }) =>
            isInteractiveCardTarget(target, currentTarget) || open()
          }
        >
          {card.entityType === 'note' ? (
            <KanbanNoteCard card={card} autoFocus={focusOn === 'text'} />
          ) : (
            <KanbanEntityCard card={card} />
          )}
        </div>
      </div>
    </div>
  )
})
