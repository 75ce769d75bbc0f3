import type { KanbanCard } from '@shared/planning/kanban-board'
import { createContext, useContext } from 'react'

/** A card that is to get the focus once it is on screen. */
export type FocusRequest = { readonly key: string; readonly on: 'card' | 'text' }

/** Actions for columns and cards. Always the same object, so that cards don't rerender. */
export type BoardActions = {
  readonly projectId: number
  readonly requestFocus: (request: FocusRequest | null) => void
  readonly requestDelete: (card: KanbanCard) => void
  readonly showImage: (card: KanbanCard) => void
  readonly liftCard: (card: KanbanCard) => void
}

export const BoardContext = createContext<BoardActions | null>(null)

export function useBoard(): BoardActions {
  const board = useContext(BoardContext)
  if (!board) throw new Error('A kanban column or card stands outside a board')
  return board
}
