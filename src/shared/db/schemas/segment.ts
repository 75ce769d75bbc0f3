import { PUBLICATION_ROLES } from '@shared/manuscript/vocabulary'
import { type AnySQLiteColumn, index, integer, real, text, unique } from 'drizzle-orm/sqlite-core'
import { createdAt, imageSize, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { setting, settings, workTable } from '../ownership'
import { editorBackground, imageId } from './media'
import { projectId } from './project'

/** Folders of the manuscript and folders of concepts; a folder and its parent are of one type. */
export const foldersTable = workTable('folders', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  parent_folder_id: integer().references((): AnySQLiteColumn => foldersTable.id, {
    onDelete: 'cascade',
  }),
  name: text().notNull(),
  description: text(),
  icon: text(),
  color: text(),
  ...settings({
    banner_mode: text({ enum: ['project', 'custom', 'hidden'] })
      .notNull()
      .default('project'),
    banner_image_id: integer(),
    banner_position_x: text(),
    banner_position_y: text(),
    banner_image_opacity: real().notNull().default(0.25),
    banner_image_size: imageSize(),
    banner_image_blur: real().notNull().default(0),
    banner_image_zoom: real().notNull().default(1),
  }),
  exclude_from_word_count: integer().default(0),
  exclude_from_outline: integer().default(0),
  sidebar_section_order: setting(text()),
  position: integer(),
  folder_type: text({ enum: ['segment', 'concept'] }).notNull(),
  deleted_at: timestamp(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/** The documents of the manuscript: chapters and scenes. */
export const segmentsTable = workTable(
  'segments',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: projectId(),
    name: text().notNull(),
    folder_id: integer().references(() => foldersTable.id, { onDelete: 'set null' }),
    description: text(),
    planning_excerpt: text(),
    content_hash: text(),
    ...editorBackground(),
    word_count: integer(),
    exclude_from_word_count: integer().default(0),
    exclude_from_outline: integer().default(0),
    position: integer(),
    sidebar_section_order: setting(text()),
    readonly: integer().default(0),
    /** A contents page lists the titles of every manuscript to which it is added. */
    publication_role: text({ enum: PUBLICATION_ROLES }),
    deleted_at: timestamp(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    // A word total is read with every save, and the last position with every new segment; without this
    // both would read all texts to get at them.
    index('segments_counted_words_idx').on(
      table.project_id,
      table.deleted_at,
      table.folder_id,
      table.exclude_from_word_count,
      table.word_count,
      table.position,
    ),
    index('segments_project_recent_idx').on(
      table.project_id,
      table.deleted_at,
      table.updated_at,
      table.id,
    ),
  ],
)

/** The column of every row that belongs to a segment and goes with it. */
export const segmentId = () =>
  integer()
    .notNull()
    .references(() => segmentsTable.id, { onDelete: 'cascade' })

export const segmentImagesTable = workTable(
  'segment_images',
  {
    id: rowId(),
    segment_id: segmentId(),
    image_id: imageId(),
    position: integer().notNull().default(0),
    created_at: createdAt(),
  },
  table => [unique().on(table.segment_id, table.image_id)],
)
