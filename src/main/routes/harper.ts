/*
 * Reads and changes Harper preferences, and tells the pages of all windows when a rule has
 * changed.
 */
import type { Shell } from '@desktop-shell'
import {
  getHarperPreferences,
  harperRuleChangeSchema,
  setHarperRule,
} from '@main/api/preferences/harper-preferences'
import { checked } from '@main/ipc/handler-table'
import type { PageEventPayloads } from '@shared/bridge/page-events'
import { positiveIdSchema } from './arguments'

/**
 * `satisfies` ties the name to the known page events while keeping its literal type.
 */
const changed = 'harper:preferencesChanged' satisfies keyof PageEventPayloads

export const createHarperIpcHandlers = (shell: Pick<Shell, 'windows'>) => ({
  getHarperPreferences: checked([positiveIdSchema], getHarperPreferences),
  setHarperRule: checked([harperRuleChangeSchema], change => {
    // The change is made before the event goes out, and if setHarperRule throws, no page is
    // notified.
    const preferences = setHarperRule(change)
    // Open editors of every window follow at once.
    for (const { page } of shell.windows) page.send(changed, change.projectId)
    return preferences
  }),
})
