import {
  equalsRef,
  type KanbanCard,
  type KanbanCardRef,
  type KanbanColumn,
} from '@shared/planning/kanban-board'
import { clamp } from '@shared/utils/clamp'

/** What the pointer is over: a column, and in it perhaps a card. */
export type KanbanDropTarget = { readonly labelId: number; readonly card?: KanbanCardRef }

/** Where a card lands; `toIndex` counts the column's other cards. */
export type CardPlacement = { readonly toLabelId: number; readonly toIndex: number }

const indexIn = ({ cards }: KanbanColumn, card: KanbanCardRef) =>
  cards.findIndex(each => equalsRef(each, card))

const lastPlaceIn = (column: KanbanColumn, card: KanbanCardRef) =>
  column.cards.length - (indexIn(column, card) < 0 ? 0 : 1)

/** A card takes the place of the card it is dropped on, else the end of the column. */
export function resolveCardDropPlacement(
  columns: readonly KanbanColumn[],
  dragged: KanbanCardRef,
  { labelId, card }: KanbanDropTarget,
): CardPlacement | null {
  const column = columns.find(each => each.labelId === labelId)
  if (!column || (card && equalsRef(card, dragged))) return null
  const index = card ? indexIn(column, card) : -1
  return { toLabelId: labelId, toIndex: index < 0 ? lastPlaceIn(column, dragged) : index }
}

export function placementOf(columns: readonly KanbanColumn[], card: KanbanCard): CardPlacement {
  const column = columns.find(({ labelId }) => labelId === card.labelId)
  return { toLabelId: card.labelId, toIndex: column ? indexIn(column, card) : 0 }
}

/** The placement one arrow key further. */
export function stepPlacement(
  columns: readonly KanbanColumn[],
  dragged: KanbanCardRef,
  { toLabelId, toIndex }: CardPlacement,
  [across, down]: readonly [number, number],
): CardPlacement {
  const at = columns.findIndex(({ labelId }) => labelId === toLabelId)
  const column = columns[clamp(at + across, 0, columns.length - 1)]!
  return {
    toLabelId: column.labelId,
    toIndex: clamp(toIndex + down, 0, lastPlaceIn(column, dragged)),
  }
}

/** The card before which the line is drawn; the number of cards for the end, `null` for no move. */
export function indicatorIndex(column: KanbanColumn, dragged: KanbanCardRef, toIndex: number) {
  const from = indexIn(column, dragged)
  if (from === toIndex) return null
  return from >= 0 && from < toIndex ? toIndex + 1 : toIndex
}
