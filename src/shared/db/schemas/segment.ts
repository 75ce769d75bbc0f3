import {
  type AnySQLiteColumn,
  index,
  integer,
  real,
  sqliteTable,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { imagesTable } from './media'
import { projectsTable } from './project'

export const foldersTable = sqliteTable(
  'folders',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    parent_folder_id: integer('parent_folder_id').references(
      (): AnySQLiteColumn => foldersTable.id,
      { onDelete: 'cascade' },
    ),
    name: text('name').notNull(),
    description: text('description'),
    icon: text('icon'),
    color: text('color'),
    banner_mode: text('banner_mode').notNull().default('project'),
    banner_image_id: integer('banner_image_id'),
    banner_position_x: text('banner_position_x'),
    banner_position_y: text('banner_position_y'),
    banner_image_opacity: real('banner_image_opacity').notNull().default(0.25),
    banner_image_size: text('banner_image_size', { enum: ['cover', 'contain', 'auto'] })
      .notNull()
      .default('cover'),
    banner_image_blur: real('banner_image_blur').notNull().default(0),
    banner_image_zoom: real('banner_image_zoom').notNull().default(1),
    exclude_from_word_count: integer('exclude_from_word_count').default(0),
    exclude_from_outline: integer('exclude_from_outline').default(0),
    sidebar_section_order: text('sidebar_section_order'),
    position: integer('position'),
    folder_type: text('folder_type').notNull(),
    deleted_at: timestamp('deleted_at'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('folders_uuid_unique').on(table.uuid)],
)

export const segmentsTable = sqliteTable(
  'segments',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    folder_id: integer('folder_id').references(() => foldersTable.id, { onDelete: 'set null' }),
    description: text('description'),
    planning_excerpt: text('planning_excerpt'),
    content_hash: text('content_hash'),
    editor_background_color: text('editor_background_color'),
    editor_background_opacity: real('editor_background_opacity'),
    editor_text_color: text('editor_text_color'),
    editor_background_image_id: integer('editor_background_image_id').references(
      () => imagesTable.id,
      { onDelete: 'set null' },
    ),
    editor_background_image_opacity: real('editor_background_image_opacity').default(0.25),
    editor_background_image_size: text('editor_background_image_size', {
      enum: ['cover', 'contain', 'auto'],
    })
      .notNull()
      .default('cover'),
    editor_background_image_position_x: real('editor_background_image_position_x')
      .notNull()
      .default(50),
    editor_background_image_position_y: real('editor_background_image_position_y')
      .notNull()
      .default(50),
    editor_background_image_blur: real('editor_background_image_blur').notNull().default(0),
    editor_background_image_zoom: real('editor_background_image_zoom').notNull().default(1),
    editor_background_image_mode: text('editor_background_image_mode', {
      enum: ['custom', 'none', 'studio'],
    }),
    word_count: integer('word_count'),
    exclude_from_word_count: integer('exclude_from_word_count').default(0),
    exclude_from_outline: integer('exclude_from_outline').default(0),
    position: integer('position'),
    sidebar_section_order: text('sidebar_section_order'),
    readonly: integer('readonly').default(0),
    deleted_at: timestamp('deleted_at'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('segments_project_recent_idx').on(
      table.project_id,
      table.deleted_at,
      table.updated_at,
      table.id,
    ),
    uniqueIndex('segments_uuid_unique').on(table.uuid),
  ],
)

export const segmentImagesTable = sqliteTable(
  'segment_images',
  {
    id: rowId(),
    segment_id: integer('segment_id')
      .notNull()
      .references(() => segmentsTable.id, { onDelete: 'cascade' }),
    image_id: integer('image_id')
      .notNull()
      .references(() => imagesTable.id, { onDelete: 'cascade' }),
    position: integer('position').notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('segment_images_segment_idx').on(table.segment_id),
    index('segment_images_image_idx').on(table.image_id),
    uniqueIndex('segment_images_segment_id_image_id_unique').on(table.segment_id, table.image_id),
  ],
)
