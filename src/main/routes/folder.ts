/*
 * Connects folder requests to the functions that read, change and delete folders, and to the
 * planning and outline queries beside them. Most requests take a single positive id, while an
 * update takes one object that holds the folder's id together with its changes. Deletion is
 * additionally marked with undoable.
 */
import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { getFolderById } from '@main/api/folder/get-folder'
import { getFolderTextStatsContent } from '@main/api/folder/text-stats-content'
import { updateFolder } from '@main/api/folder/update-folder'
import { getFolderPlanning } from '@main/api/planning/folder-planning'
import { getProjectOutline } from '@main/api/planning/project-outline'
import { checked } from '@main/ipc/handler-table'
import { foldersTable } from '@shared/db/schemas/segment'
import { z } from 'zod'
import { flagSchema, positiveIdSchema } from './arguments'
import { undoable } from './undoable'

/**
 * Fields marked nullish take null as well as being left out, whereas name may be omitted but never
 * null. The description passes with any value, so its shape is for updateFolder to deal with.
 * Banner sizes come from the table column, which keeps this check in step with the schema.
 */
const folderChangesSchema = z.object({
  id: positiveIdSchema,
  name: z.string().optional(),
  description: z.unknown().optional(),
  icon: z.string().nullish(),
  color: z.string().nullish(),
  banner_mode: z.enum(['project', 'custom', 'hidden']).nullish(),
  banner_image_id: positiveIdSchema.nullish(),
  banner_position_x: z.string().nullish(),
  banner_position_y: z.string().nullish(),
  banner_image_opacity: z.number().nullish(),
  banner_image_size: z.enum(foldersTable.banner_image_size.enumValues).nullish(),
  banner_image_blur: z.number().nullish(),
  banner_image_zoom: z.number().nullish(),
  exclude_from_word_count: flagSchema,
  exclude_from_outline: flagSchema,
  sidebar_section_order: z.string().nullish(),
})

export const folderIpcHandlers = {
  getFolderById: checked([positiveIdSchema], getFolderById),
  deleteFolder: checked([positiveIdSchema], deleteFolder, undoable),
  createFolder: checked(
    [positiveIdSchema, positiveIdSchema.nullish(), z.enum(['segment', 'concept']).optional()],
    createFolder,
  ),
  updateFolder: checked([folderChangesSchema], updateFolder),
  getFolderTextStatsContent: checked([positiveIdSchema], getFolderTextStatsContent),
  getFolderPlanning: checked([positiveIdSchema], getFolderPlanning),
  getProjectOutline: checked([positiveIdSchema], getProjectOutline),
}
