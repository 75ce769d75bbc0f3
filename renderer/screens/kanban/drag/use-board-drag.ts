import {
  type CollisionDetection,
  closestCenter,
  type DndContextProps,
  type Over,
  pointerWithin,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { arrayMove, sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import { CaretKeepingSensor } from '@pages/foundation/kit/drag/caret-keeping-sensor'
import { QuickKeySensor } from '@pages/foundation/kit/drag/quick-key-sensor'
import { SCROLL_AT_EDGE } from '@pages/foundation/kit/drag/scroll-at-edge'
import {
  type SpokenDrag,
  type SpokenPlace,
  useDragSpeech,
} from '@pages/foundation/kit/drag/use-drag-speech'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { KanbanCard, KanbanColumn } from '@shared/planning/kanban-board'
import { type KeyboardEvent, useState } from 'react'
import {
  type CardPlacement,
  placementOf,
  resolveCardDropPlacement,
  stepPlacement,
} from './card-placement'
import { sayPlacement } from './say-placement'

export type DragData =
  | ({ readonly type: 'column'; readonly labelId: number } & SpokenDrag & SpokenPlace)
  | ({ readonly type: 'card'; readonly card: KanbanCard } & SpokenDrag & SpokenPlace)
  | ({ readonly type: 'create-column-drop' } & SpokenPlace)

export type CardDrag = {
  readonly card: KanbanCard
  readonly placement: CardPlacement | null
  readonly isByKeyboard?: boolean
}

type BoardDragOptions = {
  readonly columns: readonly KanbanColumn[]
  readonly onMoveCard: (card: KanbanCard, placement: CardPlacement, keepFocus: boolean) => void
  readonly onDropOnNewColumn: (card: KanbanCard) => void
  readonly onReorderColumns: (labelIds: number[]) => void
}

// Constants: new options would create new sensors, and rerender every card.
const POINTER = { activationConstraint: { distance: 6 } }
const KEYBOARD = { coordinateGetter: sortableKeyboardCoordinates }

const ARROWS: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

const dataOf = (item: Pick<Over, 'data'> | null | undefined) =>
  item?.data.current as DragData | undefined

/** A card under the pointer goes before the column around it. */
const findTarget: CollisionDetection = args => {
  if (!args.pointerCoordinates) return closestCenter(args)
  const hits = pointerWithin(args)
  const card = hits.find(({ data }) => dataOf(data?.droppableContainer)?.type === 'card')
  return card ? [card] : hits
}

/** Dragging of cards and columns. Cards have their own keyboard mode: most of them are not mounted. */
export function useBoardDrag({ columns, ...on }: BoardDragOptions) {
  const { t } = useTranslation()
  const [cardDrag, setCardDrag] = useState<CardDrag | null>(null)
  const [isColumnDrag, setColumnDrag] = useState(false)
  const [speech, setSpeech] = useState('')
  const sensors = useSensors(
    useSensor(CaretKeepingSensor, POINTER),
    useSensor(QuickKeySensor, KEYBOARD),
  )

  const placementAt = (card: KanbanCard, over: DragData | undefined) => {
    if (!over || over.type === 'create-column-drop') return null
    const target = over.type === 'card' ? { labelId: over.card.labelId, card: over.card } : over
    return resolveCardDropPlacement(columns, card, target)
  }
  const dropCard = (card: KanbanCard, over: DragData | undefined) => {
    const placement = placementAt(card, over)
    if (placement) on.onMoveCard(card, placement, false)
    else if (over?.type === 'create-column-drop') on.onDropOnNewColumn(card)
  }
  const dropColumn = (labelId: number, over: DragData | undefined) => {
    if (over?.type !== 'column' || over.labelId === labelId) return
    const ids = columns.map(column => column.labelId)
    on.onReorderColumns(arrayMove(ids, ids.indexOf(labelId), ids.indexOf(over.labelId)))
  }
  const clear = () => {
    setCardDrag(null)
    setColumnDrag(false)
  }
  const dndContextProps: DndContextProps = {
    sensors,
    autoScroll: SCROLL_AT_EDGE,
    collisionDetection: findTarget,
    accessibility: useDragSpeech(t('kanban.drag.instructions')),
    onDragStart: ({ active }) => {
      const dragged = dataOf(active)
      if (dragged?.type === 'card') setCardDrag({ card: dragged.card, placement: null })
      else setColumnDrag(true)
    },
    onDragOver: ({ over }) =>
      setCardDrag(drag => drag && { ...drag, placement: placementAt(drag.card, dataOf(over)) }),
    onDragCancel: clear,
    onDragEnd: ({ active, collisions }) => {
      const dragged = dataOf(active)
      // `over` is updated a moment after `collisions`, and a quick key drops earlier
      const target = dataOf(collisions?.[0]?.data?.droppableContainer)
      clear()
      if (dragged?.type === 'card') dropCard(dragged.card, target)
      if (dragged?.type === 'column') dropColumn(dragged.labelId, target)
    },
  }

  const carryCard = (card: KanbanCard, placement: CardPlacement) => {
    const lifted = () => t('sidebar.drag.lifted', { name: card.title })
    setSpeech(sayPlacement(columns, card, placement) ?? lifted())
    setCardDrag({ card, placement, isByKeyboard: true })
  }
  const putDown = (card: KanbanCard, placement?: CardPlacement) => {
    const name = card.title
    const place = placement && sayPlacement(columns, card, placement)
    setSpeech(place ? t('sidebar.drag.moved', { name, place }) : t('sidebar.drag.kept', { name }))
    clear()
  }

  /** While a card is lifted, the board handles keys before the card does. */
  const onKeyDownCapture = (event: KeyboardEvent) => {
    if (!cardDrag?.isByKeyboard || !cardDrag.placement || event.key === 'Tab') return
    event.preventDefault()
    event.stopPropagation()
    const { card, placement } = cardDrag
    const arrow = ARROWS[event.key]
    if (arrow) carryCard(card, stepPlacement(columns, card, placement, arrow))
    if (event.key === 'Escape') putDown(card)
    if (event.key === ' ' || event.key === 'Enter') {
      on.onMoveCard(card, placement, true)
      putDown(card, placement)
    }
  }
  const onBlur = () => cardDrag?.isByKeyboard && putDown(cardDrag.card)

  return {
    cardDrag,
    isColumnDrag,
    speech,
    liftCard: (card: KanbanCard) => carryCard(card, placementOf(columns, card)),
    dndContextProps,
    keyboardProps: { onKeyDownCapture, onBlur },
  }
}
