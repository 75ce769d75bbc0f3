import { permanentlyDeleteItem } from '@main/api/trash/delete-item-permanently'
import { getDeletedItems, TRASH_KINDS } from '@main/api/trash/list-deleted-items'
import { restoreDeletedItem } from '@main/api/trash/restore-item'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

const itemSchema = z.object({ entityType: z.enum(TRASH_KINDS), id: positiveIdSchema })

export const trashIpcHandlers = {
  getDeletedItems: checked([z.number('projectId must be provided')], getDeletedItems),
  restoreDeletedItem: checked([itemSchema], restoreDeletedItem),
  permanentlyDeleteItem: checked([itemSchema], permanentlyDeleteItem),
}
