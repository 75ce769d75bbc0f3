import { isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { z } from 'zod'

/** Argument schemas that the handler tables share. */
export const positiveIdSchema = z.number().int().positive()

/** An id that is refused in a sentence for the writer: "Shelf must be a positive integer." */
export function namedIdSchema(label: string) {
  const message = `${label} must be a positive integer.`
  return z.int(message).positive(message)
}

/** A new order: at least one id, none twice. */
export const uniqueIdsSchema = (message: string) =>
  z
    .array(z.int(message).positive(message), message)
    .min(1, message)
    .refine(ids => new Set(ids).size === ids.length, message)
    .readonly()

/** A switch as the database stores it. */
export const flagSchema = z.literal([0, 1]).optional()

/** What an editor's save builds on; see the document history. */
export const documentSaveBaseSchema = z.object({
  branchId: positiveIdSchema,
  headId: positiveIdSchema,
  editorSessionId: z.string().min(1).max(100),
})

/** Where a saved text comes from: absent for typing, a restored revision, a file, or a merged branch. */
export const documentSaveOriginSchema = z
  .union([z.literal(['restore', 'import']), z.strictObject({ mergedHeadId: positiveIdSchema })])
  .optional()

/** A text in place of a document would be stored as an empty one, so it is refused. */
export const editorDocumentSchema = (label: string) =>
  z.custom<RichContentNode>(value => isLooseNode(value) && value.type === 'doc', `Invalid ${label}`)

export const idListSchema = z.array(positiveIdSchema).readonly()

/** A concept or a segment, as the owner of an attribute or the end of a relationship. */
export const documentKindSchema = (subject: string) =>
  z.enum(['concept', 'segment'], {
    error: ({ input }) => `Unsupported ${subject} entity type: ${String(input)}`,
  })

export const bytesSchema = z.custom<Uint8Array>(value => value instanceof Uint8Array)
