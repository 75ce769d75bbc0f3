/*
 * Declares the workspace's own profile and identity, its custom themes, and a few settings kept
 * per project. Per-project tables put a unique constraint on `projectId()`, which gives a project
 * at most one row and removes it with the project; a second save has to update.
 */
import { sql } from 'drizzle-orm'
import { check, integer, real, text } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { computerTable, derivedTable, settingsTable, work } from '../ownership'
import { optionalImageId } from './media'
import { projectId } from './project'

/**
 * The primary key and the check together allow one row: a second insert with `id` 1 breaks the
 * key, and another id breaks the check. `is_public` uses boolean mode, so Drizzle returns true or
 * false, whereas flags declared as plain integers come back as 0 or 1.
 */
export const workspaceProfileTable = settingsTable(
  'workspace_profile',
  {
    id: integer().primaryKey().default(1),
    avatar_image_id: optionalImageId(),
    avatar_position_x: real().notNull().default(50),
    avatar_position_y: real().notNull().default(50),
    avatar_zoom: real().notNull().default(1),
    banner_image_id: optionalImageId(),
    banner_position_y: real().notNull().default(50),
    description: work(text()),
    is_public: integer({ mode: 'boolean' }).notNull().default(true),
    shortcut_overrides: text(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  () => [check('workspace_profile_singleton_check', sql`id = 1`)],
)

/** What the workspace is called on every computer; one row, with `id` 1. */
export const workspaceIdentityTable = derivedTable('workspace_identity', {
  id: integer().primaryKey(),
  uuid: text().notNull(),
  created_at: integer().notNull().default(now),
})

/**
 * Two themes may share a name but not a slug. `tokens` and `options` are plain text, so callers do
 * the parsing themselves. The default for `options` replaces a missing value as a whole; the
 * database does not fill in keys left out of a supplied one.
 */
export const customThemesTable = settingsTable('custom_themes', {
  id: rowId(),
  uuid: syncIdentity(),
  name: text().notNull(),
  slug: text().notNull().unique(),
  tokens: text().notNull(),
  options: text().notNull().default('{"grainy":true,"rounded":true,"sidebarItemBorders":true}'),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * `items` has no default, so a row cannot be created before there is a list to store, and a reader
 * must handle a project without a row.
 */
export const mainNavigationPreferencesTable = settingsTable('main_navigation_preferences', {
  id: rowId(),
  project_id: projectId().unique(),
  items: text().notNull(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/** Only earlier releases write here: each computer now keeps its own settings, and reads these until then. */
export const readableBackupSettingsTable = computerTable('readable_backup_settings', {
  id: rowId(),
  project_id: projectId().unique(),
  enabled: integer().notNull().default(0),
  destination_path: text(),
  markdown_enabled: integer().notNull().default(1),
  docx_enabled: integer().notNull().default(0),
  debounce_ms: integer().notNull().default(30000),
  last_run_at: timestamp(),
  last_success_at: timestamp(),
  last_error: text(),
  initial_sync_status: text({ enum: ['idle', 'running', 'complete', 'paused'] })
    .notNull()
    .default('idle'),
  initial_sync_total: integer().notNull().default(0),
  initial_sync_completed: integer().notNull().default(0),
  created_at: createdAt(),
  updated_at: updatedAt(),
})
