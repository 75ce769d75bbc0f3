/*
 * Connects the page's questions about links, mentions, names and dialogue speakers to their
 * lookups. The handlers pass the parsed arguments on without reshaping them, so the order of the
 * schemas has to match the parameters of each lookup.
 */
import { getQuotedBacklinks, getQuotedOutgoingLinks } from '@main/api/backlinks/current-quotes'
import { getMentionConnections } from '@main/api/backlinks/get-mention-connections'
import { getStoryGraphMentions } from '@main/api/backlinks/get-story-graph-mentions'
import { getDialogueSpeakerCandidates } from '@main/api/dialogue/get-speaker-candidates'
import { getEntityDisplays } from '@main/api/entity/entity-display'
import { getCurrentNames } from '@main/api/entity-links/current-names'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { documentKindSchema, positiveIdSchema } from './arguments'

/** Screens of things that cannot be linked, folders for one, ask as well and find nothing. */
const entityTypeSchema = z.string()

/**
 * One mention of another type than concept or segment fails the whole list. The ids need only be
 * numbers, so 0 gets as far as the lookup.
 */
const mentionedSchema = z.array(z.object({ type: documentKindSchema('mention'), id: z.number() }))

/**
 * For outgoing links the last two arguments may be null or left out, each without regard to the
 * other.
 */
export const backlinksIpcHandlers = {
  getEntityDisplays: checked([positiveIdSchema, mentionedSchema], getEntityDisplays),
  getCurrentNames: checked([positiveIdSchema], getCurrentNames),
  getDialogueSpeakerCandidates: checked([z.number(), z.number()], getDialogueSpeakerCandidates),
  getBacklinks: checked([positiveIdSchema, entityTypeSchema, positiveIdSchema], getQuotedBacklinks),
  getOutgoingLinks: checked(
    [
      positiveIdSchema,
      entityTypeSchema,
      positiveIdSchema,
      entityTypeSchema.nullish(),
      z.number().nullish(),
    ],
    getQuotedOutgoingLinks,
  ),
  getMentionConnections: checked(
    [positiveIdSchema, entityTypeSchema, positiveIdSchema],
    getMentionConnections,
  ),
  getStoryGraphMentions: checked([positiveIdSchema], getStoryGraphMentions),
}
