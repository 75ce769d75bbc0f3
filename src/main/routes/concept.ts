import { duplicateConcept } from '@main/api/entity/duplicate-entity'
import { getConceptDisplay } from '@main/api/entity/entity-display'
import { checked } from '@main/ipc/handler-table'
import { positiveIdSchema } from './arguments'

export const conceptIpcHandlers = {
  duplicateConcept: checked([positiveIdSchema], duplicateConcept),
  getConceptDisplay: checked([positiveIdSchema, positiveIdSchema], getConceptDisplay),
}
