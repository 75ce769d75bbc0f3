/*
 * Declares which arguments the requests about dialogue, segment overlap and service preferences
 * take, and hands them to the functions under `api/project-services`. Each entry lists one schema
 * per argument, in the order in which the function takes them, so a new parameter there needs its
 * schema at the same place here. The module keeps no state.
 */
import { assignDialogueSpeaker } from '@main/api/project-services/assign-dialogue-speaker'
import {
  getDialogueGroupConversations,
  getDialogueInteractionEvidence,
  getDialogueInteractions,
  getDialoguePartners,
} from '@main/api/project-services/dialogue-results'
import { getSegmentOverlapSuggestions } from '@main/api/project-services/segment-overlap'
import {
  getProjectServicePreferences,
  setProjectServiceEnabled,
} from '@main/api/project-services/service-preferences'
import { checked } from '@main/ipc/handler-table'
import { PROJECT_SERVICE_IDS } from '@shared/dialogue/project-services'
import { z } from 'zod'
import { positiveIdSchema as id } from './arguments'

const serviceIdSchema = z.enum(PROJECT_SERVICE_IDS, 'Unknown project service')

/**
 * The whole object may be left out, and so may either value. It is strict: `{ limit: 100 }`
 * passes, while `{ limit: 101 }`, `{ limit: 0 }` and `{ page: 2 }` are refused.
 */
const pagingSchema = z
  .strictObject({
    offset: z.int().nonnegative().optional(),
    limit: z.int().min(1).max(100).optional(),
  })
  .optional()

/**
 * Both this object and `line` refuse unknown keys. The hash must be exactly 64 lowercase hex
 * digits; the same digits in upper case do not match.
 */
const assignmentSchema = z.strictObject({
  projectId: id,
  segmentId: id,
  speakerConceptId: id,
  sourceContentHash: z.string().regex(/^[0-9a-f]{64}$/),
  line: z.strictObject({
    blockOrdinal: z.int().nonnegative(),
    startOffset: z.int().nonnegative(),
    endOffset: z.int().positive(),
    text: z.string().min(1),
  }),
})

export const projectServicesIpcHandlers = {
  assignDialogueSpeaker: checked([assignmentSchema], assignDialogueSpeaker),
  getDialoguePartners: checked([id, id], getDialoguePartners),
  getDialogueGroupConversations: checked([id, id, id, pagingSchema], getDialogueGroupConversations),
  getDialogueInteractions: checked([id, id], getDialogueInteractions),
  getDialogueInteractionEvidence: checked(
    [id, id, id, pagingSchema],
    getDialogueInteractionEvidence,
  ),
  getSegmentOverlapSuggestions: checked([id, id], getSegmentOverlapSuggestions),
  getProjectServicePreferences: checked([id], getProjectServicePreferences),
  setProjectServiceEnabled: checked([id, serviceIdSchema, z.boolean()], setProjectServiceEnabled),
}
