import { index, integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, updatedAt } from '../columns'
import { imagesTable } from './media'
import { projectsTable } from './project'
import { segmentsTable } from './segment'

export const manuscriptsTable = sqliteTable(
  'manuscripts',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    description: text('description'),
    status: text('status').notNull().default('draft'),
    position: integer('position').notNull(),
    cover_image_id: integer('cover_image_id').references(() => imagesTable.id, {
      onDelete: 'set null',
    }),
    cover_focal_x: real('cover_focal_x').notNull().default(0.5),
    cover_focal_y: real('cover_focal_y').notNull().default(0.5),
    cover_zoom: real('cover_zoom').notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('manuscripts_cover_image_idx').on(table.cover_image_id),
    uniqueIndex('manuscripts_uuid_unique').on(table.uuid),
  ],
)

export const manuscriptSectionsTable = sqliteTable(
  'manuscript_sections',
  {
    id: rowId(),
    uuid: syncIdentity(),
    manuscript_id: integer('manuscript_id')
      .notNull()
      .references(() => manuscriptsTable.id, { onDelete: 'cascade' }),
    kind: text('kind', { enum: ['front_matter', 'body', 'back_matter'] }).notNull(),
    numbering_mode: text('numbering_mode').notNull().default('restart'),
    numbering_style: text('numbering_style', { enum: ['arabic', 'roman_lower', 'roman_upper'] })
      .notNull()
      .default('arabic'),
    numbering_start_at: integer('numbering_start_at').notNull().default(1),
    start_rule: text('start_rule').notNull().default('continuous'),
    show_header: integer('show_header').notNull().default(1),
    show_footer: integer('show_footer').notNull().default(1),
  },
  table => [
    index('manuscript_sections_manuscript_kind_idx').on(table.manuscript_id, table.kind),
    uniqueIndex('manuscript_sections_uuid_unique').on(table.uuid),
  ],
)

export const manuscriptEntriesTable = sqliteTable(
  'manuscript_entries',
  {
    id: rowId(),
    uuid: syncIdentity(),
    manuscript_id: integer('manuscript_id')
      .notNull()
      .references(() => manuscriptsTable.id, { onDelete: 'cascade' }),
    section_id: integer('section_id')
      .notNull()
      .references(() => manuscriptSectionsTable.id, { onDelete: 'cascade' }),
    entry_type: text('entry_type', {
      enum: ['segment', 'title', 'empty_page_separator', 'header', 'footer'],
    }).notNull(),
    segment_id: integer('segment_id').references(() => segmentsTable.id, { onDelete: 'cascade' }),
    title: text('title').notNull(),
    display_title: text('display_title'),
    description: text('description'),
    position: integer('position').notNull(),
    show_title: integer('show_title').notNull().default(1),
    empty_space_variant: text('empty_space_variant').default('quarter_2'),
    publication_role: text('publication_role'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('manuscript_entries_manuscript_position_idx').on(
      table.manuscript_id,
      table.section_id,
      table.position,
    ),
    uniqueIndex('manuscript_entries_uuid_unique').on(table.uuid),
  ],
)

export const manuscriptFormatTable = sqliteTable(
  'manuscript_format',
  {
    id: rowId(),
    manuscript_id: integer('manuscript_id')
      .notNull()
      .references(() => manuscriptsTable.id, { onDelete: 'cascade' }),
    config: text('config').notNull().default('{}'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('manuscript_format_manuscript_id_unique').on(table.manuscript_id)],
)
