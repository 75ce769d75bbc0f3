/*
 * Checks the requests about relationships, their order and their types, and brings the arguments
 * into the form the functions under `api/relationship` take. The page sends the kind and id of an
 * entity as separate arguments; here they are joined into one `{ type, id }`. A second set of
 * requests, with `Concept` in their names, takes ids alone, fills in the kind and ends in the same
 * functions.
 */
import {
  addRelationship,
  addRelationships,
  deleteRelationship,
  updateRelationship,
} from '@main/api/relationship/change-relationships'
import {
  getEntityRelationships,
  getProjectRelationships,
} from '@main/api/relationship/get-relationships'
import {
  getRelationshipOrder,
  reorderRelationshipGroups,
  reorderRelationshipItems,
} from '@main/api/relationship/relationship-order'
import {
  createRelationshipType,
  deleteRelationshipType,
  getRelationshipTypesByProject,
  updateRelationshipType,
} from '@main/api/relationship/relationship-types'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { documentKindSchema, positiveIdSchema as id, idListSchema as ids } from './arguments'
import { undoable } from './undoable'

const kind = documentKindSchema('relationship')
/**
 * The shorthand `id` is the imported schema. In the handlers below, a parameter called `id` hides
 * it and is the checked number.
 */
const ends = z.array(z.object({ type: kind, id })).readonly()
const text = z.string().nullish()
const groupKeys = z.array(z.string()).readonly()
const NAME_REQUIRED = 'Relationship type name is required.'
/**
 * One character that is not white space is enough: `'  '` is refused, `' ally '` passes with its
 * spaces. A missing name gets the same message as a blank one.
 */
const typeName = z.string(NAME_REQUIRED).regex(/\S/, NAME_REQUIRED)

/**
 * The sources come either as a list or as a single `sourceId`, whose kind is `concept` unless
 * given. With `sourceId: 7` alone, the handler makes `[{ type: 'concept', id: 7 }]`. A list that
 * is present wins, even an empty one, and with neither the list is empty.
 */
const newRelationshipsSchema = z.object({
  projectId: id,
  sourceType: kind.default('concept'),
  sourceId: id.optional(),
  sources: ends.optional(),
  targets: ends,
  typeId: id,
  notes: text,
})

/**
 * The name can be left out but not be null or blank, whereas the other texts can be null. Keys not
 * listed are dropped, so a patch cannot reach other columns.
 */
const typePatchSchema = z.object({
  name: typeName.optional(),
  description: text,
  icon: text,
  color: text,
  source_label: text,
  target_label: text,
})

const concept = (id: number) => ({ type: 'concept', id }) as const

/**
 * Arguments are matched by position. That is why `addConceptRelationship` still accepts a fourth
 * value that it ignores: without it, the notes would be read from the wrong place.
 * `updateConceptRelationship` takes notes only, so a `type_id` sent to it is dropped, while
 * `updateRelationship` lets the type change.
 */
export const relationshipIpcHandlers = {
  getEntityRelationships: checked([kind, id], (type, id) => getEntityRelationships({ type, id })),
  getProjectRelationships: checked([id], getProjectRelationships),
  addRelationship: checked(
    [kind, id, kind, id, id, text],
    (sourceType, sourceId, targetType, targetId, typeId, notes) =>
      addRelationship(
        { type: sourceType, id: sourceId },
        { type: targetType, id: targetId },
        typeId,
        notes,
      ),
  ),
  addRelationships: checked([newRelationshipsSchema], ({ sourceType, sourceId, ...request }) =>
    addRelationships({
      ...request,
      sources: request.sources ?? (sourceId ? [{ type: sourceType, id: sourceId }] : []),
    }),
  ),
  updateRelationship: checked(
    [id, z.object({ type_id: id.optional(), notes: text })],
    updateRelationship,
  ),
  deleteRelationship: checked([id], deleteRelationship, undoable),

  getRelationshipOrder: checked([kind, id], (type, id) => getRelationshipOrder({ type, id })),
  reorderRelationshipGroups: checked([kind, id, groupKeys], (type, id, keys) =>
    reorderRelationshipGroups({ type, id }, keys),
  ),
  reorderRelationshipItems: checked([kind, id, z.string(), ids], (type, id, key, order) =>
    reorderRelationshipItems({ type, id }, key, order),
  ),

  getRelationshipTypesByProject: checked([id], getRelationshipTypesByProject),
  createRelationshipType: checked(
    [id, typeName, text, text, text, text, text],
    (projectId, name, description, icon, color, source_label, target_label) =>
      createRelationshipType(projectId, {
        name,
        description,
        icon,
        color,
        source_label,
        target_label,
      }),
  ),
  updateRelationshipType: checked([id, typePatchSchema], updateRelationshipType),
  deleteRelationshipType: checked([id], deleteRelationshipType, undoable),

  getConceptRelationships: checked([id], id => getEntityRelationships(concept(id))),
  addConceptRelationship: checked(
    [id, id, id, z.unknown().optional(), text],
    (sourceId, targetId, typeId, _strength, notes) =>
      addRelationship(concept(sourceId), concept(targetId), typeId, notes),
  ),
  updateConceptRelationship: checked([id, z.object({ notes: text })], updateRelationship),
  deleteConceptRelationship: checked([id], deleteRelationship, undoable),
  getConceptRelationshipOrder: checked([id], id => getRelationshipOrder(concept(id))),
  reorderConceptRelationshipGroups: checked([id, groupKeys], (id, keys) =>
    reorderRelationshipGroups(concept(id), keys),
  ),
  reorderConceptRelationshipItems: checked([id, z.string(), ids], (id, key, order) =>
    reorderRelationshipItems(concept(id), key, order),
  ),
}
