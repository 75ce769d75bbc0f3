import { getConceptById } from '@main/api/concept/get-concept'
import { duplicateConcept } from '@main/api/entity/duplicate-entity'
import { getConceptDisplay } from '@main/api/entity/entity-display'
import { checked } from '@main/ipc/handler-table'
import { positiveIdSchema } from './arguments'

export const conceptIpcHandlers = {
  getConceptById: checked([positiveIdSchema, positiveIdSchema.optional()], getConceptById),
  duplicateConcept: checked([positiveIdSchema], duplicateConcept),
  getConceptDisplay: checked([positiveIdSchema, positiveIdSchema], getConceptDisplay),
}
