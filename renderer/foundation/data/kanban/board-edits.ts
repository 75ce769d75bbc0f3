/*
 * Computes new kanban boards from old ones without changing the old ones. Columns and cards that
 * stay the same keep their identity where possible, so that what is drawn from them can be left
 * alone.
 */
import {
  equalsRef,
  type KanbanBoard,
  type KanbanCard,
  type KanbanCardMove,
  type KanbanColumn,
  kanbanCardKey,
} from '@shared/planning/kanban-board'
import { mapChanged } from '../map-changed'
import { shareUnchanged } from '../share-unchanged'

/** The board as the main process will return it after the move. */
export function moveCardInBoard(board: KanbanBoard, move: KanbanCardMove): KanbanBoard {
  const { toLabelId, toIndex } = move
  const isMoved = (card: KanbanCard) => equalsRef(card, move)
  const card = board.columns.find(({ cards }) => cards.some(isMoved))?.cards.find(isMoved)
  // An unknown card or target column gives back the same board.
  if (!card || !board.columns.some(({ labelId }) => labelId === toLabelId)) return board
  // Drops the card's other kanban tags and keeps the tags without that scope.
  const labels = card.labels.filter(
    ({ id, scopes }) => id === toLabelId || !scopes.includes('kanban'),
  )
  const columns = board.columns.map(column => {
    // `toIndex` counts without the moved card: in A, B, C, moving A to 2 leaves B, C and gives B,
    // C, A.
    const others = column.cards.filter(each => !isMoved(each))
    if (column.labelId === toLabelId) {
      const moved = { ...card, labels, labelId: toLabelId }
      return { ...column, cards: others.toSpliced(Math.max(0, toIndex), 0, moved) }
    }
    return others.length === column.cards.length ? column : { ...column, cards: others }
  })
  return { columns }
}

export const changeColumn = (
  board: KanbanBoard,
  labelId: number,
  fields: Partial<KanbanColumn>,
): KanbanBoard => ({
  columns: board.columns.map(each => (each.labelId === labelId ? { ...each, ...fields } : each)),
})

/** Structural sharing by card key. React Query's own compares by index, and moving a card shifts the indexes. */
export function keepUnchangedCards(previous: KanbanBoard | undefined, next: KanbanBoard) {
  const columns = mapChanged(next.columns, column => {
    const before = previous?.columns.find(({ labelId }) => labelId === column.labelId)
    if (!before || before === column) return column
    // Looked up within the same column only, so a card that came from another column is taken as
    // new.
    const known = new Map(before.cards.map(card => [kanbanCardKey(card), card]))
    const cards = column.cards.map(card => shareUnchanged(known.get(kanbanCardKey(card)), card))
    const isSame =
      cards.length === before.cards.length && cards.every((card, at) => card === before.cards[at])
    // Passing the old `cards` array lets an otherwise equal column count as unchanged.
    return isSame
      ? shareUnchanged(before, { ...column, cards: before.cards })
      : { ...column, cards }
  })
  return { columns }
}
