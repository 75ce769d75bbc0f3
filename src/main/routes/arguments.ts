import { isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { z } from 'zod'

/** Argument schemas that the handler tables share. */
export const positiveIdSchema = z.number().int().positive()

/** What an editor's save builds on; see the document history. */
export const documentSaveBaseSchema = z.object({
  branchId: positiveIdSchema,
  headId: positiveIdSchema,
  editorSessionId: z.string().min(1).max(100),
})

/** Where a saved text comes from: absent for typing, a restored revision, or a merged branch. */
export const documentSaveOriginSchema = z
  .union([z.literal('restore'), z.strictObject({ mergedHeadId: positiveIdSchema })])
  .optional()

/** A text in place of a document would be stored as an empty one, so it is refused. */
export const editorDocumentSchema = (label: string) =>
  z.custom<RichContentNode>(value => isLooseNode(value) && value.type === 'doc', `Invalid ${label}`)
