import { z } from 'zod'

/** Argument schemas that the handler tables share. */
export const positiveIdSchema = z.number().int().positive()

/** What an editor's save builds on; see the document history. */
export const documentSaveBaseSchema = z.object({
  branchId: positiveIdSchema,
  headId: positiveIdSchema,
  editorSessionId: z.string().min(1).max(100),
})
