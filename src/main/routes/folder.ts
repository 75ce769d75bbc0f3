import { createFolder } from '@main/api/folder/create-folder'
import { deleteFolder } from '@main/api/folder/delete-folder'
import { getFolderById } from '@main/api/folder/get-folder'
import { getFolderTextStatsContent } from '@main/api/folder/text-stats-content'
import { updateFolder } from '@main/api/folder/update-folder'
import { getFolderPlanning } from '@main/api/planning/folder-planning'
import { getProjectOutline } from '@main/api/planning/project-outline'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

export const folderIpcHandlers = {
  getFolderById: checked([positiveIdSchema], getFolderById),
  deleteFolder: checked([positiveIdSchema], deleteFolder),
  createFolder: checked(
    [positiveIdSchema, positiveIdSchema.nullish(), z.enum(['segment', 'concept']).optional()],
    createFolder,
  ),
  updateFolder,
  getFolderTextStatsContent: checked([positiveIdSchema], getFolderTextStatsContent),
  getFolderPlanning: checked([positiveIdSchema], getFolderPlanning),
  getProjectOutline: checked([positiveIdSchema], getProjectOutline),
}
