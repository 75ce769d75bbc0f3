import { integer, real, text } from 'drizzle-orm/sqlite-core'
import { createdAt, imageSize, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { settings, workTable, workWithSettings } from '../ownership'
import { projectId } from './project'

export const imagesTable = workTable('images', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  url: text().notNull(),
  thumbnail_url: text().notNull(),
  file_name: text().notNull(),
  file_size: integer(),
  mime_type: text(),
  width: integer(),
  height: integer(),
  deleted_at: timestamp(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/** The column of a row that is about one picture and goes with it. */
export const imageId = () =>
  integer()
    .notNull()
    .references(() => imagesTable.id, { onDelete: 'cascade' })

/** The column of a row that shows a picture and can do without. */
export const optionalImageId = () =>
  integer().references(() => imagesTable.id, { onDelete: 'set null' })

/** How one document's editor looks, where it departs from the theme. */
export const editorBackground = () =>
  settings({
    editor_background_color: text(),
    editor_background_opacity: real(),
    editor_text_color: text(),
    editor_background_image_id: optionalImageId(),
    editor_background_image_opacity: real().default(0.25),
    editor_background_image_size: imageSize(),
    editor_background_image_position_x: real().notNull().default(50),
    editor_background_image_position_y: real().notNull().default(50),
    editor_background_image_blur: real().notNull().default(0),
    editor_background_image_zoom: real().notNull().default(1),
    editor_background_image_mode: text({ enum: ['custom', 'none', 'studio'] }),
  })

/** What the writer last saw of a map is stored with the drawing. */
const withSettings = workWithSettings(
  'view',
  'tooling',
  'display.visibility',
  'display.regionsAboveSprites',
)

export const mapsTable = workTable('maps', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  image_id: integer().references(() => imagesTable.id, { onDelete: 'cascade' }),
  editor_state: withSettings(text()),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

export const mapPinsTable = workTable('map_pins', {
  id: rowId(),
  uuid: syncIdentity(),
  map_id: integer()
    .notNull()
    .references(() => mapsTable.id, { onDelete: 'cascade' }),
  x: text().notNull(),
  y: text().notNull(),
  pin_type: text({ enum: ['concept', 'note'] }).notNull(),
  ref_id: integer().notNull(),
  label: text(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})
