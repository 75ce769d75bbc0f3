/*
 * Serves the tree of concept types: reading it, changing its types, and moving types or concepts
 * within it. Creating and updating share the schema for looks; only creating takes a position, and
 * only updating takes the word count flag.
 */
import {
  getConceptsByType,
  getConceptsByTypeHierarchy,
  getConceptsForTypeAndDescendants,
  getTypePath,
} from '@main/api/concept/type-hierarchy'
import { createType, deleteType, updateType } from '@main/api/types/change-type'
import { moveConceptToType, moveType } from '@main/api/types/move-in-concept-tree'
import { getTypesByProject } from '@main/api/types/type-rows'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { flagSchema, positiveIdSchema as id } from './arguments'
import { undoable } from './undoable'

const name = z.string().regex(/\S/, 'Name is required')
const text = z.string().nullish()
const looks = z.object({ icon: text, color: text, description: text })
/**
 * Any whole number passes, zero and negatives included, as do null and a missing value.
 */
const slot = z.int().nullish()

/**
 * The two moves need an explicit target: null passes, but undefined is refused, so a forgotten
 * argument is not taken for null. Creating a type is looser and lets its third argument be
 * missing.
 */
export const conceptTypeIpcHandlers = {
  getConceptTypesByProject: checked([id], projectId => getTypesByProject(projectId)),
  createConceptType: checked(
    [id, name, id.nullish(), looks.extend({ position: slot }).optional()],
    createType,
  ),
  updateConceptType: checked(
    [id, looks.extend({ name: name.optional(), exclude_from_word_count: flagSchema })],
    updateType,
  ),
  deleteConceptType: checked([id], deleteType, undoable),
  moveConceptType: checked([id, id.nullable(), slot], moveType),
  moveConceptToType: checked([id, id.nullable(), slot], moveConceptToType),
  getConceptsByType: checked([id], getConceptsByType),
  getConceptsByTypeHierarchy: checked([id], getConceptsByTypeHierarchy),
  getConceptsForTypeAndDescendants: checked([id, id], getConceptsForTypeAndDescendants),
  getTypePath: checked([id, id], getTypePath),
}
