/*
 * Reads a project's kanban board and changes it. Moving a card, reordering columns and editing a
 * column share one path: the cached board is changed first, then the call is sent, and a failure
 * puts the earlier board back. Creating a card is a plain mutation that shows nothing until it has
 * succeeded.
 */
import { DEFAULT_LABEL_COLOR } from '@shared/labels/label-record'
import type { KanbanBoard, KanbanCardMove } from '@shared/planning/kanban-board'
import { putFirst } from '@shared/utils/put-first'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { noteKeys } from '../notes/note-keys'
import { changeColumn, keepUnchangedCards, moveCardInBoard } from './board-edits'

export const useKanbanBoard = (projectId: number) =>
  useQuery({
    queryKey: noteKeys.kanban(projectId),
    queryFn: () => window.api.getKanbanBoard(projectId),
    structuralSharing: (previous, next) =>
      keepUnchangedCards(previous as KanbanBoard | undefined, next as KanbanBoard),
  })

/**
 * `show` computes the board to display meanwhile, `send` does the real change.
 */
type BoardChange<Change> = {
  readonly show: (board: KanbanBoard, change: Change) => KanbanBoard
  /** May return the new board. */
  readonly send: (change: Change) => Promise<KanbanBoard | undefined>
}

/** Updates the board at once, so that a dropped card doesn't jump back first, and reverts it on failure. */
function useBoardChange<Change>(projectId: number, { show, send }: BoardChange<Change>) {
  const client = useQueryClient()
  const queryKey = noteKeys.kanban(projectId)
  // Shared by all board changes of a project, so that moves, reorderings and edits are counted
  // together.
  const mutationKey = ['kanbanChange', projectId]
  const { mutateAsync } = useMutation({
    mutationKey,
    mutationFn: send,
    // The finishing mutation still counts as running here, so 1 means that it is the last. Of two
    // overlapping moves, the answer to the first to finish is dropped.
    onSuccess: board => {
      // An outdated response would undo a later change for a moment.
      if (board && client.isMutating({ mutationKey }) === 1) client.setQueryData(queryKey, board)
    },
  })
  return async (change: Change): Promise<void> => {
    // A read that is already under way would otherwise put the board from before the change back
    // on screen.
    void client.cancelQueries({ queryKey })
    const previous = client.getQueryData<KanbanBoard>(queryKey)
    if (previous) client.setQueryData(queryKey, show(previous, change))
    try {
      await mutateAsync(change)
    } catch (error) {
      // Without a cached board `previous` is undefined, and this does nothing.
      client.setQueryData(queryKey, previous)
      void refreshAfter(client, 'kanbanChangeFailed', { projectId })
      // Thrown on, so that the caller learns of the failure too.
      throw error
    }
  }
}

/** Also puts an entity on the board that is not there yet. */
export function useMoveKanbanCard(projectId: number) {
  const client = useQueryClient()
  return useBoardChange<KanbanCardMove>(projectId, {
    show: moveCardInBoard,
    send: async ({ entityType, entityId, toLabelId, toIndex }) => {
      // Only these four fields are sent, even if the caller's object holds more.
      const board = await window.api.moveKanbanCard({ entityType, entityId, toLabelId, toIndex })
      void refreshAfter(client, 'kanbanCardMoved', { projectId, entityType, entityId })
      return board
    },
  })
}

export const useReorderKanbanColumns = (projectId: number) =>
  useBoardChange<readonly number[]>(projectId, {
    // A column is identified by the id of its label, so `ids` are label ids.
    show: ({ columns }, ids) => ({ columns: putFirst(columns, ids, ({ labelId }) => labelId) }),
    send: ids => window.api.reorderKanbanColumns(projectId, ids),
  })

type ColumnEdit = { readonly labelId: number } & (
  | { readonly name: string }
  | { readonly color: string | null }
)

export function useEditKanbanColumn(projectId: number) {
  const client = useQueryClient()
  return useBoardChange<ColumnEdit>(projectId, {
    // A null color is sent as null but shown as the default color.
    show: (board, edit) =>
      changeColumn(
        board,
        edit.labelId,
        'name' in edit ? { labelName: edit.name } : { color: edit.color || DEFAULT_LABEL_COLOR },
      ),
    // Returns no board, so the one that `show` made stays in the cache.
    send: async ({ labelId, ...fields }) => {
      await window.api.updateLabel(labelId, fields)
      void refreshAfter(client, 'labelsChanged', { projectId })
      return undefined
    },
  })
}

export function useCreateKanbanCard(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (labelId: number) => window.api.createKanbanCard({ projectId, labelId }),
    onSuccess: () => refreshAfter(client, 'noteCreated', { projectId }),
  })
}
