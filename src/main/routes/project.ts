/*
 * Checks the arguments of requests about projects, their files and their folders before the
 * functions under `api` run. The schemas at the top are shared where several requests take the
 * same kind of value. Changes to a project are the special case: known columns are checked here,
 * and the remaining keys travel on to be checked further in. Deleting a project is the one request
 * that is also given `undoable`, through which the page is offered a way back.
 */
import { findDocumentBranches, getEntityUuids } from '@main/api/entity/entity-uuids'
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
import { projectsTable } from '@shared/db/schemas/project'
import { z } from 'zod'
import { flagSchema, namedIdSchema, positiveIdSchema, uniqueIdsSchema } from './arguments'
import { undoable } from './undoable'

/** Null is the top level. */
const folderIdSchema = positiveIdSchema.nullable()
/**
 * Only whole numbers are taken, but there is no lower or upper bound at this point. Null and a
 * missing argument both pass and reach `moveFileTreeItem` as they are.
 */
const slotSchema = z.number().int().nullish()
const shelfIdSchema = namedIdSchema('Shelf').nullish()
/**
 * Given to both argument schemas of `reorderProjects`, so a flag that is not a boolean is reported
 * with the same words as a bad list.
 */
const orderMessage = 'Project order must contain unique project IDs.'

/**
 * Null and undefined both pass and stay distinct: a column sent as null is still among the
 * changes, one left out is not.
 */
const textSchema = z.string().nullish()
/**
 * Unlike the texts, these numbers may be left out but not be null. Zod also refuses NaN and the
 * infinities.
 */
const numberSchema = z.number().optional()
/**
 * The permitted words are read from the table's own column, so a mode added there is accepted here
 * as well. The chronology column shares this schema; the `satisfies` below stops compiling if its
 * type no longer takes these words.
 */
const backgroundModeSchema = z.enum(projectsTable.graph_image_mode.enumValues).optional()

/** The fields that are stored as given. `readProjectChanges` checks the others with rules of their own. */
const givenFields = {
  name: z.string().optional(),
  icon: textSchema,
  banner_image_id: positiveIdSchema.nullish(),
  banner_position_x: textSchema,
  banner_position_y: textSchema,
  graph_image_mode: backgroundModeSchema,
  graph_image_id: positiveIdSchema.nullish(),
  graph_image_opacity: numberSchema,
  graph_image_size: z.enum(projectsTable.graph_image_size.enumValues).optional(),
  graph_image_position_x: numberSchema,
  graph_image_position_y: numberSchema,
  graph_image_blur: numberSchema,
  graph_image_zoom: numberSchema,
  chronology_image_mode: backgroundModeSchema,
  chronology_image_id: positiveIdSchema.nullish(),
  chronology_image_opacity: numberSchema,
  chronology_image_size: z.enum(projectsTable.chronology_image_size.enumValues).optional(),
  chronology_image_position_x: numberSchema,
  chronology_image_position_y: numberSchema,
  chronology_image_blur: numberSchema,
  chronology_image_zoom: numberSchema,
  appearance_override_enabled: flagSchema,
  appearance_theme: textSchema,
  appearance_font: textSchema,
  appearance_title_font: textSchema,
  target_rorar_length: z.number().nullish(),
  target_deadline_date: textSchema,
  writing_days_mask: textSchema,
} satisfies { [Column in keyof ProjectChanges]?: z.ZodType<ProjectChanges[Column]> }

/**
 * Has to be a loose object: a strict one would refuse the columns that `givenFields` leaves out,
 * and a plain one would drop them silently before `readProjectChanges` sees them. The cast gives
 * the result the type `updateProject` takes, so the compiler does not vouch for those extra keys.
 */
const projectChangesSchema = z.looseObject({
  id: positiveIdSchema,
  ...givenFields,
}) as z.ZodType<ProjectChanges, ProjectChanges>

export const projectIpcHandlers = {
  getProjectById: checked([positiveIdSchema], id => getProjectById(id)),
  // Takes no arguments and passes none on, so there is nothing to check.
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
  deleteProject: checked([positiveIdSchema], deleteProject, undoable),
  moveFolderToFolder: checked([positiveIdSchema, folderIdSchema], moveFolderToFolder),
  moveFileTreeItem: checked(
    [z.enum(['folder', 'segment']), positiveIdSchema, folderIdSchema, slotSchema],
    moveFileTreeItem,
  ),
  getEntityUuids: checked(
    [
      z.array(
        z.object({
          type: z.enum(['project', 'segment', 'concept', 'folder', 'manuscript', 'branch']),
          id: z.int(),
        }),
      ),
    ],
    getEntityUuids,
  ),
  findDocumentBranches: checked([z.array(z.string().nullable()).readonly()], findDocumentBranches),
  getLastEditedItems: checked([positiveIdSchema], getLastEditedItems),
}
