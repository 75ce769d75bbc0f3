import { createProject } from '@main/api/project/create-project'
import { deleteProject } from '@main/api/project/delete-project'
import { getProjectById } from '@main/api/project/get-project'
import { getLastEditedItems } from '@main/api/project/last-edited-items'
import { getAllProjects, getArchivedProjects } from '@main/api/project/list-projects'
import { reorderProjects } from '@main/api/project/reorder-projects'
import { updateProject } from '@main/api/project/update-project'
import { getProjectWritingText } from '@main/api/project/writing-text'
import { checked } from '@main/ipc/handler-table'
import { positiveIdSchema } from './arguments'

export const projectIpcHandlers = {
  getProjectById: checked([positiveIdSchema], id => getProjectById(id)),
  getAllProjects: () => getAllProjects(),
  getArchivedProjects: () => getArchivedProjects(),
  reorderProjects,
  getProjectWritingText: checked([positiveIdSchema], getProjectWritingText),
  updateProject,
  createProject: (shelfId?: number | null) => createProject(shelfId),
  deleteProject: checked([positiveIdSchema], deleteProject),
  getLastEditedItems: checked([positiveIdSchema], getLastEditedItems),
}
