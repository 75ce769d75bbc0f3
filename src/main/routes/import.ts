import { importConcept, importSegment } from '@main/api/import/import-document'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

const importSchema = z.object({
  projectId: positiveIdSchema,
  name: z.string(),
  description: z.looseObject({ type: z.literal('doc') }).optional(),
})

export const importIpcHandlers = {
  importSegment: checked([importSchema], importSegment),
  importConcept: checked([importSchema], importConcept),
}
