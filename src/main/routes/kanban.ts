/*
 * Routes the kanban board requests: reading a board, reordering its columns, and moving, creating
 * or adding cards. A card is addressed by entity type and id, and the schemas for moving and
 * adding extend that pair with the target column.
 */
import {
  addExistingToKanban,
  createKanbanCard,
  moveKanbanCard,
  reorderKanbanColumns,
} from '@main/api/kanban/change-board'
import { getKanbanBoard } from '@main/api/kanban/get-board'
import { checked } from '@main/ipc/handler-table'
import { SUPPORTED_KANBAN_ENTITY_TYPES } from '@shared/planning/kanban-board'
import { z } from 'zod'
import { editorDocumentSchema, positiveIdSchema } from './arguments'

const cardSchema = z.object({
  entityType: z.enum(SUPPORTED_KANBAN_ENTITY_TYPES, {
    // Puts the refused type in the message, so 'folder' gives "Unsupported Kanban entity type:
    // folder".
    error: ({ input }) => `Unsupported Kanban entity type: ${input}`,
  }),
  entityId: positiveIdSchema,
})

const newCardSchema = z.object({
  projectId: positiveIdSchema,
  labelId: positiveIdSchema,
  content: editorDocumentSchema('note content').optional(),
})

/**
 * Indexes and column ids are checked as integers, not for range: a toIndex of -3 or an unknown
 * column id passes and is dealt with by the board functions.
 */
export const kanbanIpcHandlers = {
  getKanbanBoard: checked([positiveIdSchema], getKanbanBoard),
  reorderKanbanColumns: checked(
    [positiveIdSchema, z.array(z.int()).readonly()],
    reorderKanbanColumns,
  ),
  moveKanbanCard: checked(
    [cardSchema.extend({ toLabelId: positiveIdSchema, toIndex: z.int() })],
    moveKanbanCard,
  ),
  createKanbanCard: checked([newCardSchema], createKanbanCard),
  addExistingToKanban: checked(
    [cardSchema.extend({ labelId: positiveIdSchema })],
    addExistingToKanban,
  ),
}
