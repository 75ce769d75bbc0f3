/*
 * Imports a document as a segment, optionally with a note, or as a concept, optionally with
 * aliases.
 */
import { importConcept, importSegment } from '@main/api/import/import-document'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { editorDocumentSchema, positiveIdSchema } from './arguments'

const namesSchema = z.array(z.string()).readonly().optional()

/**
 * Of the description just the root is checked: { type: 'doc', content: 5 } passes, and the loose
 * object keeps its content.
 */
const importSchema = z.object({
  projectId: positiveIdSchema,
  name: z.string(),
  description: z.looseObject({ type: z.literal('doc') }).optional(),
  tags: namesSchema,
})

export const importIpcHandlers = {
  importSegment: checked(
    [importSchema.extend({ note: editorDocumentSchema('note content').optional() })],
    importSegment,
  ),
  importConcept: checked([importSchema.extend({ aliases: namesSchema })], importConcept),
}
