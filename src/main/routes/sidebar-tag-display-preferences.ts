/*
 * Serves reading the sidebar tag display preferences for an id and a scope, and storing a change
 * to them. The scope is typed by `z.custom` but tested only for being a string, so an unknown word
 * is passed on and not refused.
 */
import {
  getSidebarTagDisplayPreferences,
  type SidebarTagDisplayChange,
  type SidebarTagDisplayScope,
  upsertSidebarTagDisplayPreferences,
} from '@main/api/preferences/sidebar-tag-display-preferences'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { projectChangeSchema } from './preference-arguments'

/** Any word but "segments" stands for the concepts. */
const scopeSchema = z.custom<SidebarTagDisplayScope>(scope => typeof scope === 'string')

export const sidebarTagDisplayPreferencesIpcHandlers = {
  getSidebarTagDisplayPreferences: checked([z.int(), scopeSchema], getSidebarTagDisplayPreferences),
  upsertSidebarTagDisplayPreferences: checked(
    [projectChangeSchema<SidebarTagDisplayChange>()],
    upsertSidebarTagDisplayPreferences,
  ),
}
