/*
 * Declares the tables from which the rest of the workspace hangs: projects, and the shelves and
 * series that group them. Deleting a shelf or series sets the project's reference to null and
 * keeps the book, while deleting a project cascades to the rows whose column came from
 * `projectId`. Both effects need SQLite's foreign key enforcement to be on for the connection.
 * `settings` wraps the columns of look and placement and spreads them into the same project row,
 * in two groups with the series columns between them. Image ids on the project have no foreign key
 * here, so a reader must cope with an id whose image is gone.
 */
import { index, integer, real, text } from 'drizzle-orm/sqlite-core'
import { createdAt, imageSize, rowId, syncIdentity, updatedAt } from '../columns'
import { settings, workTable } from '../ownership'

/** Nothing uses it, but every workspace has it. */
export const usersTable = workTable('users', {
  id: rowId(),
  name: text().notNull(),
  age: integer().notNull(),
  email: text().notNull().unique(),
})

/**
 * Shelf names may repeat, and `position` defaults to 0 without being unique, so shelves added
 * without a position tie until one is written. Books point here through `shelf_id`; removing a
 * shelf clears that column but leaves the book's `library_position` as it was.
 */
export const shelvesTable = workTable('shelves', {
  id: rowId(),
  uuid: syncIdentity(),
  name: text().notNull(),
  position: integer().notNull().default(0),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * The series holds no order of its own: a book's place in it is `series_position` on the project.
 * The index on `series_id` and `series_position` lets the books of one series be read in order
 * without a separate sort. Two books may share a position, and a book whose series is deleted
 * keeps its old number beside a null `series_id`.
 */
export const seriesTable = workTable('series', {
  id: rowId(),
  uuid: syncIdentity(),
  name: text().notNull(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * Shared by the graph and chronology backgrounds, so a new mode here reaches both columns. It is a
 * function because a Drizzle column builder is changed by the calls chained on it, and each column
 * needs its own. The mode is stored apart from the image id: setting it to 'hidden' leaves the
 * chosen image in the row.
 */
const backgroundMode = () =>
  text({ enum: ['project', 'custom', 'hidden'] })
    .notNull()
    .default('project')

/** One book of the workspace. */
export const projectsTable = workTable(
  'projects',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text().notNull(),
    description: text(),
    archived: integer().notNull().default(0),
    ...settings({
      color: text(),
      library_position: integer().notNull().default(0),
      shelf_id: integer().references(() => shelvesTable.id, { onDelete: 'set null' }),
    }),
    series_id: integer().references(() => seriesTable.id, { onDelete: 'set null' }),
    series_position: integer().notNull().default(0),
    ...settings({
      shelf_face: text({ enum: ['spine', 'cover'] })
        .notNull()
        .default('spine'),
      shelf_gap_before: integer().notNull().default(0),
      archive_position: integer().notNull().default(0),
      spine_width: integer().notNull().default(52),
      spine_height: integer().notNull().default(188),
      spine_lean_degrees: integer().notNull().default(0),
      spine_variant: text({ enum: ['cloth', 'leather', 'linen', 'vintage', 'modern', 'suede'] })
        .notNull()
        .default('cloth'),
      book_mark: text().notNull().default('none'),
      cover_frame: text({
        enum: ['none', 'folio', 'mitred', 'heraldic', 'straight-corners', 'clipped-corners'],
      })
        .notNull()
        .default('mitred'),
      cover_line: text({
        enum: ['straight', 'double', 'dashed', 'dotted', 'beaded', 'echo', 'swell', 'none'],
      })
        .notNull()
        .default('straight'),
      cover_mark: text().notNull().default('DiamondIcon'),
      spine_text_color: text(),
      spine_text_flipped: integer().notNull().default(1),
      feature_flags: text().notNull().default('{}'),
      icon: text(),
      banner_image_id: integer(),
      banner_position_x: text(),
      banner_position_y: text(),
      graph_image_mode: backgroundMode(),
      graph_image_id: integer(),
      graph_image_opacity: real().notNull().default(0.25),
      graph_image_size: imageSize(),
      graph_image_position_x: real().notNull().default(50),
      graph_image_position_y: real().notNull().default(50),
      graph_image_blur: real().notNull().default(0),
      graph_image_zoom: real().notNull().default(1),
      chronology_image_mode: backgroundMode(),
      chronology_image_id: integer(),
      chronology_image_opacity: real().notNull().default(0.25),
      chronology_image_size: imageSize(),
      chronology_image_position_x: real().notNull().default(50),
      chronology_image_position_y: real().notNull().default(50),
      chronology_image_blur: real().notNull().default(0),
      chronology_image_zoom: real().notNull().default(1),
      target_rorar_length: integer(),
      target_deadline_date: text(),
      writing_days_mask: text().default('1111111'),
      analytics_start_date: text(),
      appearance_override_enabled: integer().notNull().default(0),
      appearance_theme: text(),
      appearance_mode: text({ enum: ['light', 'dark', 'system'] }),
      appearance_light_theme: text(),
      appearance_dark_theme: text(),
      appearance_font: text(),
      appearance_title_font: text(),
    }),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [index('projects_series_position_idx').on(table.series_id, table.series_position)],
)

/** The column of every row that belongs to a project and goes with it. */
export const projectId = () =>
  integer()
    .notNull()
    .references(() => projectsTable.id, { onDelete: 'cascade' })
