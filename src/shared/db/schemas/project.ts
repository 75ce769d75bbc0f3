import {
  type AnySQLiteColumn,
  index,
  integer,
  real,
  sqliteTable,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, updatedAt } from '../columns'
import { seriesTable, shelvesTable } from './library'

export const usersTable = sqliteTable(
  'users',
  {
    id: rowId(),
    name: text('name').notNull(),
    age: integer('age').notNull(),
    email: text('email').notNull(),
  },
  table => [uniqueIndex('users_email_unique').on(table.email)],
)

export const projectsTable = sqliteTable(
  'projects',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text('name').notNull(),
    description: text('description'),
    archived: integer('archived').notNull().default(0),
    color: text('color'),
    library_position: integer('library_position').notNull().default(0),
    shelf_id: integer('shelf_id').references((): AnySQLiteColumn => shelvesTable.id, {
      onDelete: 'set null',
    }),
    series_id: integer('series_id').references(() => seriesTable.id, { onDelete: 'set null' }),
    series_position: integer('series_position').notNull().default(0),
    shelf_face: text('shelf_face', { enum: ['spine', 'cover'] })
      .notNull()
      .default('spine'),
    shelf_gap_before: integer('shelf_gap_before').notNull().default(0),
    archive_position: integer('archive_position').notNull().default(0),
    spine_width: integer('spine_width').notNull().default(52),
    spine_height: integer('spine_height').notNull().default(188),
    spine_lean_degrees: integer('spine_lean_degrees').notNull().default(0),
    spine_variant: text('spine_variant', {
      enum: ['cloth', 'leather', 'linen', 'vintage', 'modern', 'suede'],
    })
      .notNull()
      .default('cloth'),
    book_mark: text('book_mark').notNull().default('none'),
    cover_frame: text('cover_frame', {
      enum: ['none', 'folio', 'mitred', 'heraldic', 'straight-corners', 'clipped-corners'],
    })
      .notNull()
      .default('mitred'),
    cover_line: text('cover_line').notNull().default('straight'),
    cover_mark: text('cover_mark').notNull().default('DiamondIcon'),
    spine_text_color: text('spine_text_color'),
    spine_text_flipped: integer('spine_text_flipped').notNull().default(1),
    feature_flags: text('feature_flags').notNull().default('{}'),
    icon: text('icon'),
    banner_image_id: integer('banner_image_id'),
    banner_position_x: text('banner_position_x'),
    banner_position_y: text('banner_position_y'),
    graph_image_mode: text('graph_image_mode').notNull().default('project'),
    graph_image_id: integer('graph_image_id'),
    graph_image_opacity: real('graph_image_opacity').notNull().default(0.25),
    graph_image_size: text('graph_image_size', { enum: ['cover', 'contain', 'auto'] })
      .notNull()
      .default('cover'),
    graph_image_position_x: real('graph_image_position_x').notNull().default(50),
    graph_image_position_y: real('graph_image_position_y').notNull().default(50),
    graph_image_blur: real('graph_image_blur').notNull().default(0),
    graph_image_zoom: real('graph_image_zoom').notNull().default(1),
    chronology_image_mode: text('chronology_image_mode').notNull().default('project'),
    chronology_image_id: integer('chronology_image_id'),
    chronology_image_opacity: real('chronology_image_opacity').notNull().default(0.25),
    chronology_image_size: text('chronology_image_size').notNull().default('cover'),
    chronology_image_position_x: real('chronology_image_position_x').notNull().default(50),
    chronology_image_position_y: real('chronology_image_position_y').notNull().default(50),
    chronology_image_blur: real('chronology_image_blur').notNull().default(0),
    chronology_image_zoom: real('chronology_image_zoom').notNull().default(1),
    target_rorar_length: integer('target_rorar_length'),
    target_deadline_date: text('target_deadline_date'),
    writing_days_mask: text('writing_days_mask').default('1111111'),
    analytics_start_date: text('analytics_start_date'),
    appearance_override_enabled: integer('appearance_override_enabled').notNull().default(0),
    appearance_theme: text('appearance_theme'),
    appearance_mode: text('appearance_mode', { enum: ['light', 'dark', 'system'] }),
    appearance_light_theme: text('appearance_light_theme'),
    appearance_dark_theme: text('appearance_dark_theme'),
    appearance_font: text('appearance_font'),
    appearance_title_font: text('appearance_title_font'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('projects_series_position_idx').on(table.series_id, table.series_position),
    index('projects_shelf_idx').on(table.shelf_id),
    uniqueIndex('projects_uuid_unique').on(table.uuid),
  ],
)
