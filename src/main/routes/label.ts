/*
 * Maps label requests to the functions that carry them out, each paired through `checked` with zod
 * schemas listed in the order of the function's arguments. The schemas are built up with `extend`,
 * so changing a shared one changes several requests at once. Trashing a label and taking one off
 * an entity also hand `undoable` to `checked`.
 */
import { addEntityLabel, reorderEntityLabels } from '@main/api/label/assign-labels'
import { createLabel, reorderProjectLabels } from '@main/api/label/change-labels'
import { getEntityLabels } from '@main/api/label/entity-labels'
import { getProjectLabels, getProjectLabelUsage } from '@main/api/label/label-records'
import { whatWouldGo } from '@main/api/removal/removal'
import { changeLabel, takeLabelOff, trashLabel } from '@main/api/trash/leave-board'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import { undoable } from './undoable'

const scopesSchema = z.array(z.string()).readonly()
/**
 * A single scope, a list of scopes, null and a missing argument all pass, and the form is not
 * evened out here.
 */
const scopeFilterSchema = z.union([z.string(), scopesSchema]).nullish()
/**
 * Ids go through Number(), so "12" becomes 12, while "abc" becomes NaN and is refused.
 */
const labelIdsSchema = z.array(z.coerce.number<number | string>()).readonly()

/**
 * Each field may be left out, so an update can send just what changes. Null also passes, except
 * for `name`, which must be text when present.
 */
const fieldsSchema = z.object({
  name: z.string().optional(),
  color: z.string().nullish(),
  description: z.string().nullish(),
  scopes: scopesSchema.nullish(),
  scope: z.string().nullish(),
})

/**
 * `extend` replaces the optional `name` with a required one, since a new label has no earlier name
 * to keep.
 */
const newLabelSchema = fieldsSchema.extend({
  projectId: positiveIdSchema,
  name: z.string(),
  ensureUniqueName: z.boolean().optional(),
})

const entitySchema = z.object({ entityType: z.string(), entityId: z.int() })
const entityLabelSchema = entitySchema.extend({ labelId: positiveIdSchema })

/**
 * `getLabelDeletion` wraps the same `trashLabel` call that `deleteLabel` runs, so the answer and
 * the real deletion follow one path.
 */
export const labelIpcHandlers = {
  getProjectLabels: checked([positiveIdSchema, scopeFilterSchema], getProjectLabels),
  getProjectLabelUsage: checked([positiveIdSchema, scopeFilterSchema], getProjectLabelUsage),
  createLabel: checked([newLabelSchema], createLabel),
  updateLabel: checked(
    [positiveIdSchema, fieldsSchema.extend({ forceResolveConflicts: z.boolean().optional() })],
    changeLabel,
  ),
  deleteLabel: checked([positiveIdSchema], trashLabel, undoable),
  /** For the question. */
  getLabelDeletion: checked([positiveIdSchema], id => whatWouldGo(() => trashLabel(id))),
  reorderProjectLabels: checked(
    [z.object({ projectId: positiveIdSchema, labelIds: labelIdsSchema })],
    reorderProjectLabels,
  ),
  getEntityLabels: checked([z.string(), z.int()], getEntityLabels),
  addEntityLabel: checked([entityLabelSchema], addEntityLabel),
  removeEntityLabel: checked([entityLabelSchema], takeLabelOff, undoable),
  reorderEntityLabels: checked(
    [entitySchema.extend({ labelIds: labelIdsSchema })],
    reorderEntityLabels,
  ),
}
