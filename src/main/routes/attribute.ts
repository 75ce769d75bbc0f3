/*
 * Maps the page's attribute and date calls to the attribute operations, with a zod schema for each
 * argument. Pages send an owner as two flat values, kind and id, and the handlers fold them into
 * the `{ type, id }` object that the operations take. Deletions and the change of a group's type
 * also pass `undoable`. The handlers named after concepts run the same functions as the general
 * ones, with the kind fixed to 'concept' where one is needed.
 */
import { addAttribute, importAttributesFromEntity } from '@main/api/attribute/add-attribute'
import {
  renameAttributeGroup,
  reorderAttributes,
  replaceAttributeGroupType,
} from '@main/api/attribute/attribute-groups'
import {
  getLinkedDateCandidates,
  getRelativeDateCandidates,
  getRelativeDateCandidatesByProject,
} from '@main/api/attribute/date-candidates'
import { deleteAttribute } from '@main/api/attribute/delete-attributes'
import { getAttributeKeysByProject, getAttributes } from '@main/api/attribute/get-attributes'
import { getProjectConceptDates, setTimelineLabelPinned } from '@main/api/attribute/project-dates'
import {
  createSharedDateFromAttributes,
  deleteSharedDate,
  getLinkedDateUsage,
  linkAttributesToSharedDate,
  unlinkAttributeFromSharedDate,
  updateLinkedDate,
} from '@main/api/attribute/shared-dates'
import { updateAttribute } from '@main/api/attribute/update-attribute'
import { checked } from '@main/ipc/handler-table'
import { DURATION_UNITS } from '@shared/calendar/shift-date'
import { ATTRIBUTE_TYPES } from '@shared/concepts/attribute-types'
import { z } from 'zod'
import { documentKindSchema, positiveIdSchema as id, idListSchema as ids } from './arguments'
import { undoable } from './undoable'

const kind = documentKindSchema('attribute')
/**
 * Turns `{ entityType: 'concept', entityId: 7 }` into `{ type: 'concept', id: 7 }`, the shape that
 * the import takes for both of its arguments.
 */
const entity = z
  .object({ entityType: kind, entityId: id })
  .transform(({ entityType, entityId }) => ({ type: entityType, id: entityId }))
const type = z.enum(ATTRIBUTE_TYPES, 'invalid attribute type')
/**
 * One character that is not white space is enough. ' age ' passes and keeps its spaces, as nothing
 * is trimmed here, while a name of spaces alone is refused.
 */
const key = z.string().regex(/\S/, 'an attribute name is required')
const value = z.string('invalid attribute value')

/** The operations check the numbers, and name the field that is wrong. */
const datePart = z.number().nullish()
/**
 * A part may be null or left out, and the parsed object keeps that difference, so an operation can
 * tell a cleared part from one that was not mentioned.
 */
const dateSchema = z.object({
  start_year: datePart,
  start_month: datePart,
  start_day: datePart,
  start_era_id: datePart,
  end_year: datePart,
  end_month: datePart,
  end_day: datePart,
  end_era_id: datePart,
})

/**
 * A wrong endpoint, direction or duration gives this one text; a bad source id keeps zod's own
 * message.
 */
const INVALID_EXPRESSION = 'invalid relative date expression'
/**
 * The duration may name just some of the units, but a unit outside DURATION_UNITS is refused.
 * Negative and fractional amounts pass this schema.
 */
const dataSchema = dateSchema.extend({
  attribute_type: type.optional(),
  color: z.string().nullish(),
  relative_source_attribute_id: id.nullish(),
  relative_source_endpoint: z.enum(['start', 'end'], INVALID_EXPRESSION).nullish(),
  relative_direction: z.enum(['before', 'after'], INVALID_EXPRESSION).nullish(),
  relative_duration: z
    .partialRecord(z.enum(DURATION_UNITS), z.number(INVALID_EXPRESSION), INVALID_EXPRESSION)
    .nullish(),
})
/**
 * An edit may leave out the name, but a name that is sent still has to hold a visible character.
 * The value may be an empty string.
 */
const patchSchema = dataSchema.extend({ key: key.optional(), value: value.optional() })

/**
 * Given to both `z.int` and `.positive`, so that '5', 1.5, 0 and -1 are all refused with the same
 * words.
 */
const INVALID_DELETION = 'invalid attribute deletion request'
const INVALID_PIN = 'invalid timeline label request'

/**
 * When a group is renamed or retyped, its current name is any string and only a new name must be
 * non-blank, so a group stored under a blank name can still be addressed. Linking takes one id or
 * a list, and `flat` makes a list of either: 5 becomes [5], and [5, 6] stays as it is. The concept
 * key list goes through a Set, which drops repeated names and keeps the order of their first
 * appearance.
 */
export const attributeIpcHandlers = {
  getAttributes: checked([kind, id], getAttributes),
  getAttributeKeysByProject: checked([id, kind.optional()], getAttributeKeysByProject),
  addAttribute: checked([kind, id, key, value, dataSchema.optional()], (type, id, ...fields) =>
    addAttribute({ type, id }, ...fields),
  ),
  updateAttribute: checked([id, patchSchema], updateAttribute),
  deleteAttribute: checked(
    [z.int(INVALID_DELETION).positive(INVALID_DELETION), z.boolean(INVALID_DELETION).optional()],
    deleteAttribute,
    undoable,
  ),
  reorderAttributes: checked([kind, id, ids], (type, id, order) =>
    reorderAttributes({ type, id }, order),
  ),
  renameAttributeGroup: checked([kind, id, z.string(), key], (type, id, key, newKey) =>
    renameAttributeGroup({ type, id }, key, newKey),
  ),
  replaceAttributeGroupType: checked(
    [kind, id, z.string(), type, z.boolean().optional()],
    (type, id, ...change) => replaceAttributeGroupType({ type, id }, ...change),
    undoable,
  ),
  importAttributesFromEntity: checked([entity, entity], importAttributesFromEntity),

  getProjectConceptDates: checked([id], getProjectConceptDates),
  setTimelineLabelPinned: checked(
    [
      z.array(z.int(INVALID_PIN).positive(INVALID_PIN), INVALID_PIN).min(1, INVALID_PIN),
      z.boolean(INVALID_PIN),
    ],
    setTimelineLabelPinned,
  ),
  getRelativeDateCandidates: checked([id], getRelativeDateCandidates),
  getRelativeDateCandidatesByProject: checked([id], getRelativeDateCandidatesByProject),

  getLinkedDateUsage: checked([id, id], getLinkedDateUsage),
  getLinkedDateCandidates: checked([id], getLinkedDateCandidates),
  createSharedDateFromAttributes: checked([ids], createSharedDateFromAttributes),
  linkAttributeToSharedDate: checked([z.union([id, ids]), id], (attributes, sharedId) =>
    linkAttributesToSharedDate([attributes].flat(), sharedId),
  ),
  unlinkAttributeFromSharedDate: checked([id], unlinkAttributeFromSharedDate),
  updateLinkedDate: checked([id, id, dateSchema], updateLinkedDate),
  deleteSharedDate: checked([id, id], deleteSharedDate, undoable),

  getConceptAttributeKeysByProject: checked([id], projectId => [
    ...new Set(getAttributeKeysByProject(projectId, 'concept').map(({ key }) => key)),
  ]),
  addConceptAttribute: checked([id, key, value], (id, key, value) =>
    addAttribute({ type: 'concept', id }, key, value),
  ),
  updateConceptAttribute: checked([id, patchSchema], updateAttribute),
  deleteConceptAttribute: checked([id], id => void deleteAttribute(id), undoable),
  reorderConceptAttributes: checked([id, ids], (id, order) =>
    reorderAttributes({ type: 'concept', id }, order),
  ),
}
