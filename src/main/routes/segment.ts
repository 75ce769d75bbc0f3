/*
 * Checks the requests that concern segments: reading, changing, saving text, splitting, moving and
 * images. Most entries pass their checked arguments straight to a function under `api`. Saving
 * content is the exception: it goes through `saveEditorContentWithRecovery`, which is handed the
 * actual write as a callback, and the outcome is turned into an answer for the page. Deleting a
 * segment is the request here that also gets `undoable`.
 */
import { answerToSave } from '@main/api/editor-save/answer-to-save'
import { saveEditorContentWithRecovery } from '@main/api/editor-save/save-editor-content'
import { duplicateSegment } from '@main/api/entity/duplicate-entity'
import { getSegmentDisplay } from '@main/api/entity/entity-display'
import {
  deleteSegment,
  renameSegment,
  toggleSegmentReadonly,
} from '@main/api/segment/change-segment'
import { createSegment } from '@main/api/segment/create-segment'
import { getSegmentById } from '@main/api/segment/get-segment'
import { updateSegmentContent } from '@main/api/segment/save-segment-content'
import {
  addSegmentImage,
  changeSegmentImages,
  removeSegmentImage,
  replaceSegmentImage,
} from '@main/api/segment/segment-images'
import { updateSegment } from '@main/api/segment/write-segment'
import {
  createSegmentFromConceptSelection,
  splitSegment,
} from '@main/api/segment-split/split-segment'
import { moveSegmentToFolder } from '@main/api/tree/move-to-folder'
import { checked } from '@main/ipc/handler-table'
import { editorAppearanceSchema } from '@shared/preferences/editor-appearance'
import { z } from 'zod'
import {
  documentSaveBaseSchema,
  documentSaveOriginSchema,
  editorDocumentSchema,
  flagSchema,
  positiveIdSchema,
} from './arguments'
import { undoable } from './undoable'

/**
 * The word count before it may be undefined, but this object must be sent with each save of
 * content.
 */
const contentSaveOptionsSchema = z.object({
  documentBase: documentSaveBaseSchema,
  origin: documentSaveOriginSchema,
})

/** All that a page may set; what else it sends along is dropped. */
const segmentPatchSchema = editorAppearanceSchema.extend({
  id: positiveIdSchema,
  description: editorDocumentSchema('segment content').nullable().optional(),
  word_count: z.int().nonnegative().nullable().optional(),
  folder_id: positiveIdSchema.nullable().optional(),
  position: z.int().nullable().optional(),
  exclude_from_word_count: flagSchema,
  exclude_from_outline: flagSchema,
  sidebar_section_order: z.string().nullable().optional(),
  readonly: flagSchema,
  deleted_at: z.date().nullable().optional(),
})

/** What both ways of moving text to a new segment ask for. */
const newSegmentSchema = z.object({
  projectId: z.int('Invalid project id').positive('Invalid project id'),
  name: z.string().optional(),
  documentBase: documentSaveBaseSchema.optional(),
})

/**
 * Left and right are both required; only the rest may be missing. The three texts have labels of
 * their own, so they can be told apart when one is refused.
 */
const splitSchema = newSegmentSchema.extend({
  segmentId: positiveIdSchema,
  leftDescription: editorDocumentSchema('left segment content'),
  rightDescription: editorDocumentSchema('new segment content'),
  restDescription: editorDocumentSchema('rest of the segment content').optional(),
})

/**
 * Here the text comes from a concept, so the request carries that concept's id and two documents:
 * one for the source and one for the new segment.
 */
const conceptSelectionSchema = newSegmentSchema.extend({
  conceptId: positiveIdSchema,
  sourceDescription: editorDocumentSchema('source concept content'),
  segmentDescription: editorDocumentSchema('new segment content'),
})

const imageIdsSchema = z.array(positiveIdSchema, 'Invalid segment image changes')
/**
 * Both lists are required, though either may be empty: to add image 4 alone, the page sends `{
 * add: [4], remove: [] }`.
 */
const imageChangesSchema = z.object(
  { add: imageIdsSchema, remove: imageIdsSchema },
  'Invalid segment image changes',
)

/**
 * `deleteSegment` takes an object with the id, unlike its neighbours, which take the bare number.
 * For `moveSegmentToFolder` the folder may be null but not left out, whereas `createSegment`
 * accepts a missing second id.
 */
export const segmentIpcHandlers = {
  getSegmentById: checked([positiveIdSchema, positiveIdSchema.optional()], getSegmentById),
  updateSegment: checked([segmentPatchSchema], patch => updateSegment(patch)),
  updateSegmentContent: checked(
    [
      positiveIdSchema,
      editorDocumentSchema('segment content'),
      z.int().nonnegative().optional(),
      contentSaveOptionsSchema,
    ],
    async (id, document, wordCount, { documentBase, origin }) => {
      // Content, word count and base are given here as well as to the write below. The two must
      // describe the same save, so a change to one needs the same change in the other.
      const saved = await saveEditorContentWithRecovery({
        entityType: 'segment',
        entityId: id,
        content: document,
        wordCount,
        documentBase,
        // Passed as a function, so nothing is written until `saveEditorContentWithRecovery` calls
        // it. The origin is known only to this write.
        write: () => updateSegmentContent(id, { document, wordCount, base: documentBase, origin }),
      })
      // Built after the save has finished, from its result and the document as it was sent. If the
      // save throws, this line is not reached and the error goes to the caller.
      return answerToSave(saved, document)
    },
  ),
  renameSegment: checked([positiveIdSchema, z.string('Invalid segment title')], renameSegment),
  deleteSegment: checked(
    [z.object({ id: positiveIdSchema })],
    ({ id }) => deleteSegment(id),
    undoable,
  ),
  createSegment: checked([positiveIdSchema, positiveIdSchema.nullish()], createSegment),
  moveSegmentToFolder: checked(
    [positiveIdSchema, positiveIdSchema.nullable()],
    moveSegmentToFolder,
  ),
  toggleSegmentReadonly: checked([positiveIdSchema], toggleSegmentReadonly),
  duplicateSegment: checked([positiveIdSchema], duplicateSegment),
  getSegmentDisplay: checked([positiveIdSchema, positiveIdSchema], getSegmentDisplay),
  splitSegment: checked([splitSchema], splitSegment),
  createSegmentFromConceptSelection: checked(
    [conceptSelectionSchema],
    createSegmentFromConceptSelection,
  ),
  addSegmentImage: checked([positiveIdSchema, positiveIdSchema], addSegmentImage),
  changeSegmentImages: checked([positiveIdSchema, imageChangesSchema], changeSegmentImages),
  removeSegmentImage: checked([positiveIdSchema, positiveIdSchema], removeSegmentImage),
  replaceSegmentImage: checked(
    [positiveIdSchema, positiveIdSchema, positiveIdSchema],
    replaceSegmentImage,
  ),
}
