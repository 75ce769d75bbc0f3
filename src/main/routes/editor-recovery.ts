/*
 * Lets a page list the editor recoveries of a project, fetch those of one entity and discard one
 * by its id, with malformed arguments refused by a short message.
 */
import {
  discardEntityEditorRecovery,
  getEntityEditorRecoveries,
  listProjectEditorRecoveries,
} from '@main/api/editor-save/project-recoveries'
import { isEditorRecoveryId } from '@main/api/editor-save/recovery-copies'
import { checked } from '@main/ipc/handler-table'
import { LINK_SOURCE_TYPES } from '@shared/documents/link-source'
import { z } from 'zod'

/**
 * One message covers both checks, so 1.5 and 0 are refused in the same words.
 */
const idSchema = (message: string) => z.int(message).positive(message)

export const editorRecoveryIpcHandlers = {
  listProjectEditorRecoveries: checked(
    [idSchema('Invalid project id')],
    listProjectEditorRecoveries,
  ),
  getEntityEditorRecoveries: checked(
    [z.enum(LINK_SOURCE_TYPES, 'Invalid entity type'), idSchema('Invalid entity id')],
    getEntityEditorRecoveries,
  ),
  discardEditorRecovery: checked(
    [z.custom<string>(isEditorRecoveryId, 'Invalid recovery id')],
    discardEntityEditorRecovery,
  ),
}
