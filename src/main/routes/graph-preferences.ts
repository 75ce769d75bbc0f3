/*
 * Reads and saves graph preferences, checking no more than the outline of a change before passing
 * it on.
 */
import {
  getGraphPreferences,
  upsertGraphPreferences,
} from '@main/api/graph-preferences/graph-preferences'
import { checked } from '@main/ipc/handler-table'
import type { GraphPreferencesChange } from '@shared/planning/graph-preferences'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

/**
 * Only the success of this parse is used, so the change goes on as received, unknown keys
 * included. groups: [7] passes, while groups: 7 is refused.
 */
const outlineSchema = z.looseObject({
  projectId: positiveIdSchema,
  filters: z.looseObject({}).optional(),
  groups: z.array(z.unknown()).optional(),
  groupHostilities: z.array(z.unknown()).optional(),
})

/** The lists' entries are normalised when they are read. */
const changeSchema = z.custom<GraphPreferencesChange>(
  value => outlineSchema.safeParse(value).success,
  'Invalid graph preferences',
)

export const graphPreferencesIpcHandlers = {
  getGraphPreferences: checked([positiveIdSchema], getGraphPreferences),
  upsertGraphPreferences: checked([changeSchema], upsertGraphPreferences),
}
