import { createProject } from '@main/api/project/create-project'
import { deleteProject } from '@main/api/project/delete-project'
import { duplicateProject } from '@main/api/project/duplicate/duplicate-project'
import { getProjectById } from '@main/api/project/get-project'
import { getLastEditedItems } from '@main/api/project/last-edited-items'
import { getAllProjects, getArchivedProjects } from '@main/api/project/list-projects'
import { reorderProjects } from '@main/api/project/reorder-projects'
import { updateProject } from '@main/api/project/update-project'
import { getProjectWritingText } from '@main/api/project/writing-text'
import { createTemplateProject } from '@main/api/template-project/create-template-project'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { moveFolderToFolder } from '@main/api/tree/move-to-folder'
import { getProjectFiles } from '@main/api/tree/project-files'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

/** Null is the top level. */
const folderIdSchema = positiveIdSchema.nullable()
const slotSchema = z.number().int().nullish()

export const projectIpcHandlers = {
  getProjectById: checked([positiveIdSchema], id => getProjectById(id)),
  getAllProjects: () => getAllProjects(),
  getArchivedProjects: () => getArchivedProjects(),
  reorderProjects,
  getProjectFiles: checked([positiveIdSchema], getProjectFiles),
  getProjectWritingText: checked([positiveIdSchema], getProjectWritingText),
  updateProject,
  duplicateProject,
  createProject: (shelfId?: number | null) => createProject(shelfId),
  createTemplateProject: (shelfId?: number | null) => createTemplateProject(shelfId),
  deleteProject: checked([positiveIdSchema], deleteProject),
  moveFolderToFolder: checked([positiveIdSchema, folderIdSchema], moveFolderToFolder),
  moveFileTreeItem: checked(
    [z.enum(['folder', 'segment']), positiveIdSchema, folderIdSchema, slotSchema],
    moveFileTreeItem,
  ),
  getLastEditedItems: checked([positiveIdSchema], getLastEditedItems),
}
