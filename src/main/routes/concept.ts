/*
 * Serves the page's calls on concepts and on their aliases, images, sidebar visibility and dates.
 * All handlers but `updateConceptContent` give their parsed arguments straight to one operation,
 * so the order of the schemas has to match its parameters. Saving the text runs the write inside a
 * recovery helper and shapes the answer afterwards. Such a save carries the branch and head it
 * builds on as `base`, and may tell in `origin` where the text comes from. Deleting a concept, an
 * alias or a date passes `undoable`; removing an image does not.
 */
import { getConceptAliasUsage } from '@main/api/concept/alias-usage'
import {
  addConceptAlias,
  deleteConceptAlias,
  getConceptAliases,
  reorderConceptAliases,
  updateConceptAlias,
} from '@main/api/concept/aliases'
import {
  deleteConcept,
  moveConceptToFolder,
  renameConcept,
  toggleConceptReadonly,
} from '@main/api/concept/change-concept'
import {
  addConceptImage,
  removeConceptImage,
  setConceptImages,
  updateConceptImagePosition,
} from '@main/api/concept/concept-images'
import { createConcept } from '@main/api/concept/create-concept'
import { getConceptById, getConceptDescription } from '@main/api/concept/get-concept'
import { getConceptImageUsage } from '@main/api/concept/image-usage'
import {
  deleteConceptDate,
  getConceptDates,
  getSegmentDates,
  upsertConceptDate,
} from '@main/api/concept/legacy-dates'
import { getConceptsByProject } from '@main/api/concept/list-concepts'
import {
  getConceptSidebarVisibility,
  setConceptSidebarVisibility,
} from '@main/api/concept/sidebar-visibility'
import { updateConcept, updateConceptContent } from '@main/api/concept/write-concept'
import { answerToSave } from '@main/api/editor-save/answer-to-save'
import { saveEditorContentWithRecovery } from '@main/api/editor-save/save-editor-content'
import { duplicateConcept } from '@main/api/entity/duplicate-entity'
import { getConceptDisplay } from '@main/api/entity/entity-display'
import { checked } from '@main/ipc/handler-table'
import { normalizeHexColor } from '@shared/colors/hex-color'
import { sidebarVisibilityWriteSchema } from '@shared/concepts/sidebar-visibility'
import { editorAppearanceSchema } from '@shared/preferences/editor-appearance'
import { z } from 'zod'
import {
  documentSaveBaseSchema,
  documentSaveOriginSchema,
  editorDocumentSchema,
  flagSchema,
  positiveIdSchema as id,
  idListSchema as ids,
} from './arguments'
import { undoable } from './undoable'

/**
 * Null and a missing value both pass and stay distinct, so a patch can clear a field or leave it
 * unmentioned.
 */
const text = z.string().nullish()
/**
 * Zero and negatives pass, so a start year of -44 is accepted. A month of 13 passes too, as no
 * range is set here.
 */
const integer = z.int().nullish()
/**
 * Used by the general patch and by the text save, so both refuse a wrong document with the words
 * 'Invalid concept content'.
 */
const content = editorDocumentSchema('concept content')

/** Empty means none: the concept has the colour of its type. */
const colorSchema = z
  .string()
  .nullable()
  .refine(color => !color || normalizeHexColor(color), 'Invalid concept colour')
  .transform(color => normalizeHexColor(color ?? ''))

/** All that a page may set; what else it sends along is dropped. */
const conceptPatchSchema = editorAppearanceSchema.extend({
  description: content.optional(),
  word_count: z.int().nonnegative().optional(),
  type_id: id.nullish(),
  icon: text,
  color: colorSchema.optional(),
  exclude_from_word_count: flagSchema,
  displayed_image_id: id.nullish(),
  banner_mode: z.enum(['hidden', 'project', 'custom']).optional(),
  banner_image_id: id.nullish(),
  banner_position_x: text,
  banner_position_y: text,
  sidebar_section_order: text,
})

/**
 * No field is required, so even `{}` passes, and which fields belong together is left to
 * `upsertConceptDate`. One concept id and a list of them may come in the same call. The ids of
 * records must be positive, while `era_id` may be any whole number.
 */
const legacyDateSchema = z.object({
  id: id.optional(),
  projectId: id.nullish(),
  conceptId: id.nullish(),
  conceptIds: ids.optional(),
  segmentIds: ids.optional(),
  label: text,
  start_year: integer,
  start_month: integer,
  start_day: integer,
  duration_days: integer,
  era_id: integer,
  description: text,
  color: text,
  position: integer,
})

/**
 * In `updateConcept` the base is optional, since a patch may change just an icon and hold no text.
 * `updateConceptContent` always brings a document, so there the base is required. A word count may
 * be missing in both, but never negative. Moving to a folder takes an id or null and refuses
 * undefined.
 */
export const conceptIpcHandlers = {
  createConcept: checked([id, id.nullish(), z.string().optional()], createConcept),
  getConceptById: checked([id, id.optional()], getConceptById),
  getConceptsByProject: checked([id], getConceptsByProject),
  getConceptDescription: checked([id], getConceptDescription),
  getConceptDisplay: checked([id, id], getConceptDisplay),
  updateConcept: checked(
    [id, conceptPatchSchema, documentSaveBaseSchema.optional(), documentSaveOriginSchema],
    updateConcept,
  ),
  updateConceptContent: checked(
    [
      id,
      content,
      z.int().nonnegative().optional(),
      documentSaveBaseSchema,
      documentSaveOriginSchema,
    ],
    async (id, document, wordCount, base, origin) => {
      // The helper gets the document, its word count and its base beside the write, so it has them
      // at hand whatever becomes of that write.
      const saved = await saveEditorContentWithRecovery({
        entityType: 'concept',
        entityId: id,
        content: document,
        wordCount,
        documentBase: base,
        // Handed over as a function, not as a started promise, so the write begins only when the
        // helper calls it. `origin` travels in here alone; the helper itself is not told of it.
        write: () => updateConceptContent(id, { document, wordCount, base, origin }),
      })
      // Reached only if the save did not reject. The document that the page sent goes along with
      // the result, so the answer can take both into account.
      return answerToSave(saved, document)
    },
  ),
  renameConcept: checked([id, z.string('Invalid concept title')], renameConcept),
  duplicateConcept: checked([id], duplicateConcept),
  deleteConcept: checked([id], deleteConcept, undoable),
  toggleConceptReadonly: checked([id], toggleConceptReadonly),
  moveConceptToFolder: checked([id, id.nullable()], moveConceptToFolder),

  getConceptAliases: checked([id], getConceptAliases),
  addConceptAlias: checked([id, z.string()], addConceptAlias),
  updateConceptAlias: checked(
    [id, z.object({ name: z.string().optional(), position: integer })],
    updateConceptAlias,
  ),
  deleteConceptAlias: checked([id], deleteConceptAlias, undoable),
  reorderConceptAliases: checked([id, ids], reorderConceptAliases),
  getConceptAliasUsage: checked([id], getConceptAliasUsage),

  addConceptImage: checked([id, id], addConceptImage),
  removeConceptImage: checked([id, id], removeConceptImage),
  setConceptImages: checked([id, ids], setConceptImages),
  updateConceptImagePosition: checked([id, id, z.string(), z.string()], updateConceptImagePosition),
  getConceptImageUsage: checked([id, id], getConceptImageUsage),

  getConceptSidebarVisibility: checked([id, id.optional()], getConceptSidebarVisibility),
  setConceptSidebarVisibility: checked([sidebarVisibilityWriteSchema], setConceptSidebarVisibility),

  getConceptDates: checked([id], getConceptDates),
  getSegmentDates: checked([id], getSegmentDates),
  upsertConceptDate: checked([legacyDateSchema], upsertConceptDate),
  deleteConceptDate: checked([id], deleteConceptDate, undoable),
}
