import { createProject } from '@main/api/project/create-project'
import { deleteProject } from '@main/api/project/delete-project'
import { duplicateProject } from '@main/api/project/duplicate/duplicate-project'
import { getProjectById } from '@main/api/project/get-project'
import { getLastEditedItems } from '@main/api/project/last-edited-items'
import { getAllProjects, getArchivedProjects } from '@main/api/project/list-projects'
import type { ProjectChanges } from '@main/api/project/project-changes'
import { reorderProjects } from '@main/api/project/reorder-projects'
import { updateProject } from '@main/api/project/update-project'
import { getProjectWritingText } from '@main/api/project/writing-text'
import { createTemplateProject } from '@main/api/template-project/create-template-project'
import { moveFileTreeItem } from '@main/api/tree/move-file-tree-item'
import { moveFolderToFolder } from '@main/api/tree/move-to-folder'
import { getProjectFiles } from '@main/api/tree/project-files'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { flagSchema, namedIdSchema, positiveIdSchema, uniqueIdsSchema } from './arguments'

/** Null is the top level. */
const folderIdSchema = positiveIdSchema.nullable()
const slotSchema = z.number().int().nullish()
const shelfIdSchema = namedIdSchema('Shelf').nullish()
const orderMessage = 'Project order must contain unique project IDs.'

const textSchema = z.string().nullish()
const numberSchema = z.number().nullish()

const backgroundFields = (view: 'graph' | 'chronology') => ({
  [`${view}_image_mode`]: textSchema,
  [`${view}_image_id`]: positiveIdSchema.nullish(),
  [`${view}_image_opacity`]: numberSchema,
  [`${view}_image_size`]: textSchema,
  [`${view}_image_position_x`]: numberSchema,
  [`${view}_image_position_y`]: numberSchema,
  [`${view}_image_blur`]: numberSchema,
  [`${view}_image_zoom`]: numberSchema,
})

/** The fields that are stored as given. `readProjectChanges` checks those with rules of their own. */
const projectChangesSchema = z.looseObject({
  id: positiveIdSchema,
  name: textSchema,
  icon: textSchema,
  banner_image_id: positiveIdSchema.nullish(),
  banner_position_x: textSchema,
  banner_position_y: textSchema,
  ...backgroundFields('graph'),
  ...backgroundFields('chronology'),
  appearance_override_enabled: flagSchema,
  appearance_theme: textSchema,
  appearance_font: textSchema,
  appearance_title_font: textSchema,
  target_rorar_length: numberSchema,
  target_deadline_date: textSchema,
  writing_days_mask: numberSchema,
}) as z.ZodType<ProjectChanges, ProjectChanges>

export const projectIpcHandlers = {
  getProjectById: checked([positiveIdSchema], id => getProjectById(id)),
  getAllProjects: () => getAllProjects(),
  getArchivedProjects: () => getArchivedProjects(),
  reorderProjects: checked(
    [uniqueIdsSchema(orderMessage), z.boolean(orderMessage)],
    reorderProjects,
  ),
  getProjectFiles: checked([positiveIdSchema], getProjectFiles),
  getProjectWritingText: checked([positiveIdSchema], getProjectWritingText),
  updateProject: checked([projectChangesSchema], updateProject),
  duplicateProject: checked(
    [z.int('Invalid project ID').positive('Invalid project ID')],
    duplicateProject,
  ),
  createProject: checked([shelfIdSchema], createProject),
  createTemplateProject: checked([shelfIdSchema], createTemplateProject),
  deleteProject: checked([positiveIdSchema], deleteProject),
  moveFolderToFolder: checked([positiveIdSchema, folderIdSchema], moveFolderToFolder),
  moveFileTreeItem: checked(
    [z.enum(['folder', 'segment']), positiveIdSchema, folderIdSchema, slotSchema],
    moveFileTreeItem,
  ),
  getLastEditedItems: checked([positiveIdSchema], getLastEditedItems),
}
