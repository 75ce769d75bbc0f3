/*
 * Reads and stores the main navigation preferences of a project and lists its shortcut candidates,
 * after checking that the request names a valid project.
 */
import {
  getMainNavigationPreferences,
  getMainNavigationShortcutCandidates,
  upsertMainNavigationPreferences,
} from '@main/api/preferences/main-navigation-preferences'
import { checked } from '@main/ipc/handler-table'
import type { MainNavigationPreferences } from '@shared/preferences/main-navigation-preferences'
import { isRecord } from '@shared/utils/is-record'
import { z } from 'zod'

const message = 'A valid project ID is required.'
const projectIdSchema = z.int(message).positive(message)
/**
 * Checks the project ID and passes the record on as it came, with its other fields untouched.
 * `isRecord` runs first, so `projectId` is read only from a value it accepts. `{ projectId: 3 }`
 * passes, `{ projectId: 0 }` does not.
 */
const preferencesSchema = z.custom<MainNavigationPreferences>(
  value => isRecord(value) && projectIdSchema.safeParse(value.projectId).success,
  message,
)

export const mainNavigationPreferencesIpcHandlers = {
  getMainNavigationPreferences: checked([projectIdSchema], getMainNavigationPreferences),
  getMainNavigationShortcutCandidates: checked(
    [projectIdSchema],
    getMainNavigationShortcutCandidates,
  ),
  upsertMainNavigationPreferences: checked([preferencesSchema], upsertMainNavigationPreferences),
}
