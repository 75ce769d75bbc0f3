/*
 * Describes manuscripts as sections that hold ordered entries, plus one format row. Foreign keys
 * set the order of writing: the manuscript first, then its sections, then the entries. Deleting a
 * manuscript removes all three kinds of row below it.
 */
import { index, integer, real, text } from 'drizzle-orm/sqlite-core'
import {
  EMPTY_SPACE_VARIANTS,
  MANUSCRIPT_ENTRY_TYPES,
  MANUSCRIPT_SECTION_KINDS,
  PAGE_NUMBER_MODES,
  PAGE_NUMBER_STYLES,
  PUBLICATION_ROLES,
  SECTION_START_RULES,
} from '../../manuscript/vocabulary'
import { createdAt, rowId, syncIdentity, updatedAt } from '../columns'
import { workTable } from '../ownership'
import { optionalImageId } from './media'
import { projectId } from './project'
import { segmentsTable } from './segment'

/**
 * `position` has no default, so the caller must supply it. The cover starts centred, at 0.5 on
 * both axes with zoom 1, and these values outlive a deleted cover picture.
 */
export const manuscriptsTable = workTable('manuscripts', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  status: text().notNull().default('draft'),
  position: integer().notNull(),
  cover_image_id: optionalImageId(),
  cover_focal_x: real().notNull().default(0.5),
  cover_focal_y: real().notNull().default(0.5),
  cover_zoom: real().notNull().default(1),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * The format table adds `unique()` to this column; sections and entries may repeat it.
 */
const manuscriptId = () =>
  integer()
    .notNull()
    .references(() => manuscriptsTable.id, { onDelete: 'cascade' })

/** Front matter, body and back matter, each with its page numbers. */
export const manuscriptSectionsTable = workTable(
  'manuscript_sections',
  {
    id: rowId(),
    uuid: syncIdentity(),
    manuscript_id: manuscriptId(),
    kind: text({ enum: MANUSCRIPT_SECTION_KINDS }).notNull(),
    numbering_mode: text({ enum: PAGE_NUMBER_MODES }).notNull().default('restart'),
    numbering_style: text({ enum: PAGE_NUMBER_STYLES }).notNull().default('arabic'),
    numbering_start_at: integer().notNull().default(1),
    start_rule: text({ enum: SECTION_START_RULES }).notNull().default('continuous'),
    show_header: integer().notNull().default(1),
    show_footer: integer().notNull().default(1),
  },
  table => [index('manuscript_sections_manuscript_kind_idx').on(table.manuscript_id, table.kind)],
)

/**
 * An entry names both its manuscript and its section, and SQLite does not compare the two, so
 * writers must keep them in agreement when moving an entry. `empty_space_variant` is filled with
 * 'quarter_2' whatever the entry type, so read `entry_type` first. Deleting a segment deletes its
 * entries too.
 */
export const manuscriptEntriesTable = workTable(
  'manuscript_entries',
  {
    id: rowId(),
    uuid: syncIdentity(),
    manuscript_id: manuscriptId(),
    section_id: integer()
      .notNull()
      .references(() => manuscriptSectionsTable.id, { onDelete: 'cascade' }),
    entry_type: text({ enum: MANUSCRIPT_ENTRY_TYPES }).notNull(),
    segment_id: integer().references(() => segmentsTable.id, { onDelete: 'cascade' }),
    title: text().notNull(),
    display_title: text(),
    description: text(),
    position: integer().notNull(),
    show_title: integer().notNull().default(1),
    empty_space_variant: text({ enum: EMPTY_SPACE_VARIANTS }).default('quarter_2'),
    publication_role: text({ enum: PUBLICATION_ROLES }),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('manuscript_entries_manuscript_position_idx').on(
      table.manuscript_id,
      table.section_id,
      table.position,
    ),
  ],
)

/**
 * One row per manuscript; `config` is JSON text that the reader has to parse, with '{}' as the
 * empty start.
 */
export const manuscriptFormatTable = workTable('manuscript_format', {
  id: rowId(),
  manuscript_id: manuscriptId().unique(),
  config: text().notNull().default('{}'),
  created_at: createdAt(),
  updated_at: updatedAt(),
})
