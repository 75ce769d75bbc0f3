/*
 * Holds the look of the library, which belongs to no project. The two tables treat a deleted
 * picture differently: the background merely loses its reference, while a picture on the canvas
 * disappears with its row.
 */
import { index, integer, real, text } from 'drizzle-orm/sqlite-core'
import { createdAt, imageSize, rowId, syncIdentity, updatedAt } from '../columns'
import { settingsTable } from '../ownership'
import { imageId, optionalImageId } from './media'
import { shelvesTable } from './project'

/** One row, with `id` 1; as long as it is missing, the defaults hold. */
export const librarySettingsTable = settingsTable('library_settings', {
  id: integer().primaryKey(),
  default_shelf_name: text(),
  background_mode: text({ enum: ['mountains', 'image', 'none'] }),
  background_image_id: optionalImageId(),
  background_image_opacity: real().notNull().default(0.25),
  background_image_size: imageSize(),
  background_image_position_x: real().notNull().default(50),
  background_image_position_y: real().notNull().default(50),
  background_image_blur: real().notNull().default(0),
  background_image_zoom: real().notNull().default(1),
  updated_at: updatedAt(),
})

/**
 * 'shelf' does not guarantee a shelf: `anchor_shelf_id` is null after an insert that leaves it
 * out, and becomes null when the shelf is deleted, with `anchor` unchanged. `z` starts at 0 and
 * may repeat, so a stable stacking order needs a second sort key such as `id`.
 */
export const libraryCanvasImagesTable = settingsTable(
  'library_canvas_images',
  {
    id: rowId(),
    uuid: syncIdentity(),
    image_id: imageId(),
    anchor: text({ enum: ['top', 'shelf'] })
      .notNull()
      .default('shelf'),
    anchor_shelf_id: integer().references(() => shelvesTable.id, { onDelete: 'set null' }),
    x: real().notNull().default(0),
    y: real().notNull().default(0),
    width: real().notNull().default(240),
    height: real().notNull().default(160),
    frame: text({ enum: ['none', 'black', 'mount'] })
      .notNull()
      .default('none'),
    z: integer().notNull().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [index('library_canvas_images_z_idx').on(table.z)],
)
