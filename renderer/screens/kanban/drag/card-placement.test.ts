import { keepUnchangedCards, moveCardInBoard } from '@pages/foundation/data/kanban/board-edits'
import type { KanbanBoard, KanbanCard } from '@shared/planning/kanban-board'
import { expect, it } from 'vitest'
import { indicatorIndex, resolveCardDropPlacement, stepPlacement } from './card-placement'

const card = (title: string, labelId = 0) =>
  ({
    entityType: 'note',
    entityId: title.charCodeAt(0),
    title,
    labelId,
    labels: [] as unknown,
  }) as KanbanCard

const board: KanbanBoard = {
  columns: ['ABC', 'XY', ''].map((titles, labelId) => ({
    labelId,
    labelName: '',
    color: null,
    position: labelId + 1,
    cards: [...titles].map(title => card(title, labelId)),
  })),
}

it.each([
  ['A', 0, 'B', 'AB|C', 'BAC XY '],
  ['C', 0, 'A', '|ABC', 'CAB XY '],
  ['A', 0, '', 'ABC|', 'BCA XY '],
  ['C', 0, '', 'ABC', 'ABC XY '],
  ['B', 1, 'Y', 'X|Y', 'AC XBY '],
  ['B', 2, '', '|', 'AC XY B'],
])('%s over column %i, card "%s": the line is at %s, and it lands there', (...row) => {
  const [title, labelId, over, line, after] = row
  const column = board.columns[labelId]!
  const target = { labelId, card: over ? card(over) : undefined }
  const placement = resolveCardDropPlacement(board.columns, card(title), target)!
  const at = indicatorIndex(column, card(title), placement.toIndex)
  const titles = column.cards.map(each => each.title)
  expect((at === null ? titles : titles.toSpliced(at, 0, '|')).join('')).toBe(line)
  const { columns } = moveCardInBoard(board, { ...card(title), ...placement })
  expect(columns.map(({ cards }) => cards.map(each => each.title).join('')).join(' ')).toBe(after)
})

it('has no place for a card that is dropped on itself', () => {
  expect(
    resolveCardDropPlacement(board.columns, card('A'), { labelId: 0, card: card('A') }),
  ).toBeNull()
})

it('keeps arrow keys within the board and the column', () => {
  const step = (toLabelId: number, toIndex: number, arrow: [number, number]) =>
    stepPlacement(board.columns, card('C'), { toLabelId, toIndex }, arrow)
  expect(step(0, 2, [0, 1])).toEqual({ toLabelId: 0, toIndex: 2 })
  expect(step(0, 2, [-1, 0])).toEqual({ toLabelId: 0, toIndex: 2 })
  expect(step(1, 2, [1, 0])).toEqual({ toLabelId: 2, toIndex: 0 })
})

it('keeps the objects of the cards and columns that a fresh board leaves as they were', () => {
  const fresh = structuredClone(moveCardInBoard(board, { ...card('A'), toLabelId: 2, toIndex: 0 }))
  const { columns } = keepUnchangedCards(board, fresh)
  expect(columns).toEqual(fresh.columns)
  expect(columns[0]?.cards[0]).toBe(board.columns[0]?.cards[1])
  expect(columns[1]).toBe(board.columns[1])
})
