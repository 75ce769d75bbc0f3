/*
 * Exposes Discord Rich Presence to the pages: each request that takes an argument pairs a Zod
 * schema with the presence function that does the work. Refusals are built from fragments by one
 * helper, so they all name the feature and end alike. Setting a context needs its full
 * description, while clearing one needs just the identity that both schemas share.
 */
import {
  clearDiscordPresenceContext,
  setDiscordPresenceContext,
  setDiscordPresenceEnabled,
  updateDiscordPresenceSettings,
} from '@main/discord-presence/discord-presence'
import { getPresenceSettings } from '@main/discord-presence/presence-settings'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'

/**
 * Callers pass a fragment without a full stop: 'context must be an object' becomes "Discord Rich
 * Presence context must be an object."
 */
const refusal = (text: string) => `Discord Rich Presence ${text}.`
const flag = (name: string) => z.boolean(refusal(`${name} must be a boolean`))
const id = (text: string) => z.int(refusal(text)).positive(refusal(text))

/**
 * A change may carry any subset of the four flags, even none, but an unknown key is refused
 * instead of being silently stripped.
 */
const sharingSchema = z
  .strictObject(
    {
      shareProjectName: flag('shareProjectName'),
      sharePageName: flag('sharePageName'),
      shareWordCount: flag('shareWordCount'),
      shareProjectWordCount: flag('shareProjectWordCount'),
    },
    {
      // Just the first unknown key is named, so { a: true, b: true } is answered with "setting a
      // is not supported".
      error: issue =>
        issue.code === 'unrecognized_keys'
          ? refusal(`setting ${issue.keys[0]} is not supported`)
          : refusal('settings must be an object'),
    },
  )
  .partial()

const noIdentity = refusal('context must include an identity')
const identitySchema = z.object(
  { contextId: z.string(noIdentity).min(1, noIdentity) },
  refusal('context must be an object'),
)

const nameSchema = z.string(refusal('context must include names'))
const badCount = refusal('word count must be a non-negative number')
/**
 * The word count may be left out, and 0 or a fraction passes while -1 does not. Names must be
 * strings but may be empty. An entity may be missing, yet once given it needs both its type and a
 * positive ID.
 */
const contextSchema = identitySchema.extend({
  projectId: id('context must include a valid project ID'),
  projectName: nameSchema,
  pageName: nameSchema,
  wordCount: z.number(badCount).min(0, badCount).optional(),
  entity: z
    .object(
      {
        entityType: z.enum(['segment', 'concept'], refusal('entity has an invalid type')),
        entityId: id('entity must include a valid ID'),
      },
      refusal('entity must be an object'),
    )
    .optional(),
})

export const discordPresenceIpcHandlers = {
  getDiscordPresenceEnabled: () => getPresenceSettings().enabled,
  setDiscordPresenceEnabled: checked([flag('enabled')], setDiscordPresenceEnabled),
  getDiscordPresenceSettings: getPresenceSettings,
  updateDiscordPresenceSettings: checked([sharingSchema], updateDiscordPresenceSettings),
  setDiscordPresenceContext: checked([contextSchema], setDiscordPresenceContext),
  clearDiscordPresenceContext: checked([identitySchema], clearDiscordPresenceContext),
}
