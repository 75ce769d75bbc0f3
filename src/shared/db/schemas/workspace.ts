import { sql } from 'drizzle-orm'
import { check, integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { imagesTable } from './media'
import { projectsTable } from './project'

export const workspaceProfileTable = sqliteTable(
  'workspace_profile',
  {
    id: integer('id').primaryKey().default(1),
    avatar_image_id: integer('avatar_image_id').references(() => imagesTable.id, {
      onDelete: 'set null',
    }),
    avatar_position_x: real('avatar_position_x').notNull().default(50),
    avatar_position_y: real('avatar_position_y').notNull().default(50),
    avatar_zoom: real('avatar_zoom').notNull().default(1),
    banner_image_id: integer('banner_image_id').references(() => imagesTable.id, {
      onDelete: 'set null',
    }),
    banner_position_y: real('banner_position_y').notNull().default(50),
    description: text('description'),
    is_public: integer('is_public', { mode: 'boolean' }).notNull().default(true),
    shortcut_overrides: text('shortcut_overrides'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  () => [check('workspace_profile_singleton_check', sql`id = 1`)],
)

export const workspaceIdentityTable = sqliteTable('workspace_identity', {
  id: integer('id').primaryKey(),
  uuid: text('uuid').notNull(),
  created_at: integer('created_at').notNull().default(now),
})

export const customThemesTable = sqliteTable(
  'custom_themes',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text('name').notNull(),
    slug: text('slug').notNull(),
    tokens: text('tokens').notNull(),
    options: text('options')
      .notNull()
      .default('{"grainy":true,"rounded":true,"sidebarItemBorders":true}'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('custom_themes_slug_unique').on(table.slug),
    uniqueIndex('custom_themes_uuid_unique').on(table.uuid),
  ],
)

export const mainNavigationPreferencesTable = sqliteTable(
  'main_navigation_preferences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    items: text('items').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('main_navigation_preferences_project_id_unique').on(table.project_id)],
)

export const readableBackupSettingsTable = sqliteTable(
  'readable_backup_settings',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    enabled: integer('enabled').notNull().default(0),
    destination_path: text('destination_path'),
    markdown_enabled: integer('markdown_enabled').notNull().default(1),
    docx_enabled: integer('docx_enabled').notNull().default(0),
    debounce_ms: integer('debounce_ms').notNull().default(30000),
    last_run_at: timestamp('last_run_at'),
    last_success_at: timestamp('last_success_at'),
    last_error: text('last_error'),
    initial_sync_status: text('initial_sync_status').notNull().default('idle'),
    initial_sync_total: integer('initial_sync_total').notNull().default(0),
    initial_sync_completed: integer('initial_sync_completed').notNull().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('readable_backup_settings_project_id_unique').on(table.project_id)],
)
