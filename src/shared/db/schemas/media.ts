import { integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectsTable } from './project'

export const imagesTable = sqliteTable(
  'images',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    url: text('url').notNull(),
    thumbnail_url: text('thumbnail_url').notNull(),
    file_name: text('file_name').notNull(),
    file_size: integer('file_size'),
    mime_type: text('mime_type'),
    width: integer('width'),
    height: integer('height'),
    deleted_at: timestamp('deleted_at'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('images_uuid_unique').on(table.uuid)],
)

export const mapsTable = sqliteTable(
  'maps',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    description: text('description'),
    image_id: integer('image_id').references(() => imagesTable.id, { onDelete: 'cascade' }),
    editor_state: text('editor_state'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('maps_uuid_unique').on(table.uuid)],
)

export const mapPinsTable = sqliteTable(
  'map_pins',
  {
    id: rowId(),
    uuid: syncIdentity(),
    map_id: integer('map_id')
      .notNull()
      .references(() => mapsTable.id, { onDelete: 'cascade' }),
    x: text('x').notNull(),
    y: text('y').notNull(),
    pin_type: text('pin_type', { enum: ['concept', 'note'] }).notNull(),
    ref_id: integer('ref_id').notNull(),
    label: text('label'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('map_pins_uuid_unique').on(table.uuid)],
)
