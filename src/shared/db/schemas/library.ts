import { index, integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, updatedAt } from '../columns'
import { imagesTable } from './media'

export const shelvesTable = sqliteTable(
  'shelves',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text('name').notNull(),
    position: integer('position').notNull().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('shelves_uuid_unique').on(table.uuid)],
)

export const seriesTable = sqliteTable(
  'series',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text('name').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('series_uuid_unique').on(table.uuid)],
)

export const librarySettingsTable = sqliteTable('library_settings', {
  id: integer('id').primaryKey(),
  default_shelf_name: text('default_shelf_name'),
  background_mode: text('background_mode', { enum: ['mountains', 'image', 'none'] }),
  background_image_id: integer('background_image_id').references(() => imagesTable.id, {
    onDelete: 'set null',
  }),
  background_image_opacity: real('background_image_opacity').notNull().default(0.25),
  background_image_size: text('background_image_size', { enum: ['cover', 'contain', 'auto'] })
    .notNull()
    .default('cover'),
  background_image_position_x: real('background_image_position_x').notNull().default(50),
  background_image_position_y: real('background_image_position_y').notNull().default(50),
  background_image_blur: real('background_image_blur').notNull().default(0),
  background_image_zoom: real('background_image_zoom').notNull().default(1),
  updated_at: updatedAt(),
})

export const libraryCanvasImagesTable = sqliteTable(
  'library_canvas_images',
  {
    id: rowId(),
    uuid: syncIdentity(),
    image_id: integer('image_id')
      .notNull()
      .references(() => imagesTable.id, { onDelete: 'cascade' }),
    anchor: text('anchor').notNull().default('shelf'),
    anchor_shelf_id: integer('anchor_shelf_id').references(() => shelvesTable.id, {
      onDelete: 'set null',
    }),
    x: real('x').notNull().default(0),
    y: real('y').notNull().default(0),
    width: real('width').notNull().default(240),
    height: real('height').notNull().default(160),
    frame: text('frame', { enum: ['none', 'black', 'mount'] })
      .notNull()
      .default('none'),
    z: integer('z').notNull().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('library_canvas_images_image_idx').on(table.image_id),
    index('library_canvas_images_z_idx').on(table.z),
    uniqueIndex('library_canvas_images_uuid_unique').on(table.uuid),
  ],
)
