import { DropIndicator } from '@pages/foundation/kit/drag/drop-indicator'
import { type KanbanCard, kanbanCardKey } from '@shared/planning/kanban-board'
import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual'
import { useCallback, useEffect, useRef, useState } from 'react'
import type { FocusRequest } from '../board-context'
import { DraggableCard } from '../cards/draggable-card'
import type { CardDrag } from '../drag/use-board-drag'

type ColumnCardsProps = {
  readonly cards: readonly KanbanCard[]
  readonly isColumnDrag: boolean
  readonly cardDrag: CardDrag | null
  /** The card before which the drop line is drawn. */
  readonly lineIndex: number | null
  readonly focusRequest: FocusRequest | null
}

const ESTIMATED_CARD_HEIGHT = 96

/** Only the cards in view are mounted, and those that are dragged or hold the focus. */
export function ColumnCards({
  cards,
  cardDrag,
  lineIndex,
  focusRequest,
  ...props
}: ColumnCardsProps) {
  const scroller = useRef<HTMLDivElement>(null)
  const [focusedKey, setFocusedKey] = useState<string | null>(null)
  const indexOf = (key?: string | null) =>
    key ? cards.findIndex(card => kanbanCardKey(card) === key) : -1
  const dragged = indexOf(cardDrag && kanbanCardKey(cardDrag.card))
  const requested = indexOf(focusRequest?.key)
  const focused = indexOf(focusedKey)

  const virtualizer = useVirtualizer({
    count: cards.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => ESTIMATED_CARD_HEIGHT,
    getItemKey: useCallback((index: number) => kanbanCardKey(cards[index]!), [cards]),
    rangeExtractor: useCallback(
      (range: Range) =>
        [...new Set([...defaultRangeExtractor(range), dragged, requested, focused])]
          .filter(index => index >= 0)
          .sort((a, b) => a - b),
      [dragged, requested, focused],
    ),
    overscan: 1,
  })

  const keyboardTarget = cardDrag?.isByKeyboard && lineIndex !== null ? lineIndex : -1
  const toReveal = Math.min(cards.length - 1, Math.max(keyboardTarget, requested))
  useEffect(() => {
    if (toReveal < 0) return
    scroller.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
    virtualizer.scrollToIndex(toReveal)
  }, [virtualizer, toReveal])

  return (
    <div ref={scroller} className="min-h-0 overflow-y-auto">
      <ul
        className="relative"
        style={{ height: virtualizer.getTotalSize() }}
        data-focus-in-place="[data-kanban-card]"
      >
        {virtualizer.getVirtualItems().map(({ key, index, start }) => (
          <li
            key={key}
            ref={virtualizer.measureElement}
            data-index={index}
            aria-posinset={index + 1}
            aria-setsize={cards.length}
            className="absolute inset-x-0"
            style={{ top: start }}
            onFocus={() => setFocusedKey(String(key))}
          >
            {lineIndex === index && <DropIndicator visible className="inset-x-2 top-0" />}
            <DraggableCard
              card={cards[index]!}
              isDragged={index === dragged}
              isDisabled={props.isColumnDrag}
              focusOn={index === requested ? focusRequest?.on : undefined}
            />
            {lineIndex === cards.length && index === lineIndex - 1 && (
              <DropIndicator visible className="inset-x-2 bottom-0" />
            )}
          </li>
        ))}
      </ul>
    </div>
  )
}
