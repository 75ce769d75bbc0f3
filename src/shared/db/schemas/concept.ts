/*
 * Lays out the SQLite tables for a project's concepts and what hangs on them. Real deletion
 * travels down foreign keys: a type takes its child types and its concepts, and a concept takes
 * its pictures, aliases and sidebar choices. Setting `deleted_at` is a plain update and sets off
 * none of this, so queries have to filter trashed rows themselves. Attributes stand outside the
 * chain, because `entity_id` points into a table chosen by `entity_type` and has no foreign key.
 * Code that deletes a concept must clear its attributes too.
 */
import { sql } from 'drizzle-orm'
import {
  type AnySQLiteColumn,
  check,
  index,
  integer,
  text,
  unique,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { setting, settings, settingsTable, workTable } from '../ownership'
import { editorBackground, imageId, optionalImageId } from './media'
import { projectId } from './project'
import { foldersTable } from './segment'

/** The kinds of concept a project has: characters, places and what else its writer names. */
export const entityTypesTable = workTable(
  'entity_types',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: projectId(),
    parent_type_id: integer().references((): AnySQLiteColumn => entityTypesTable.id, {
      onDelete: 'cascade',
    }),
    name: text().notNull(),
    description: text(),
    icon: text(),
    color: text(),
    exclude_from_word_count: integer().default(0),
    position: integer(),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp(),
  },
  table => [
    index('entity_types_project_parent_idx').on(table.project_id, table.parent_type_id),
    index('entity_types_project_position_idx').on(table.project_id, table.position),
    index('entity_types_deleted_at_idx').on(table.deleted_at),
  ],
)

/**
 * The two parents act differently on deletion: removing a folder sets `folder_id` to null and
 * keeps the concept, while removing a type deletes the concept with it. `banner_image_id` also
 * falls back to null when its picture goes, but `banner_mode` keeps its value, so 'custom' with no
 * picture is a state to handle. `exclude_from_word_count` and `readonly` default to 0 yet accept
 * an explicit null. The counted-words index holds the filters before `word_count`, so a sum per
 * project and type can be answered from the index without reading the rows.
 */
export const conceptsTable = workTable(
  'concepts',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: projectId(),
    folder_id: integer().references(() => foldersTable.id, { onDelete: 'set null' }),
    name: text().notNull(),
    icon: text(),
    color: text(),
    type_id: integer().references(() => entityTypesTable.id, { onDelete: 'cascade' }),
    description: text(),
    content_hash: text(),
    ...editorBackground(),
    position: integer(),
    word_count: integer(),
    exclude_from_word_count: integer().default(0),
    /** The one picture of the older model; `displayed_image_id` took its place. */
    picture_id: optionalImageId(),
    displayed_image_id: setting(optionalImageId()),
    ...settings({
      picture_position_x: text(),
      picture_position_y: text(),
      banner_mode: text({ enum: ['hidden', 'project', 'custom'] })
        .notNull()
        .default('hidden'),
      banner_image_id: optionalImageId(),
      banner_position_x: text(),
      banner_position_y: text(),
      sidebar_section_order: text(),
    }),
    readonly: integer().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp(),
  },
  table => [
    index('concepts_counted_words_idx').on(
      table.project_id,
      table.deleted_at,
      table.type_id,
      table.exclude_from_word_count,
      table.word_count,
      table.position,
    ),
    index('concepts_project_type_idx').on(table.project_id, table.type_id),
    index('concepts_deleted_at_idx').on(table.deleted_at),
    index('concepts_type_position_idx').on(table.type_id, table.position),
  ],
)

/** The column of every row that belongs to a concept and goes with it. */
export const conceptId = () =>
  integer()
    .notNull()
    .references(() => conceptsTable.id, { onDelete: 'cascade' })

/**
 * A picture can hang on many concepts but once on each: with (concept 7, image 3) stored, a second
 * such insert fails, while (8, 3) is accepted. The picture position sits on this pair, so one
 * image can be framed differently under two concepts. There is no `deleted_at`, so detaching means
 * deleting the row. `displayed_image_id` of the concept refers to the image and not to this row,
 * so detaching leaves it unchanged and the caller has to reset it where needed.
 */
export const conceptImagesTable = workTable(
  'concept_images',
  {
    id: rowId(),
    concept_id: conceptId(),
    image_id: imageId(),
    position: integer(),
    ...settings({ picture_position_x: text(), picture_position_y: text() }),
    created_at: createdAt(),
  },
  table => [unique().on(table.concept_id, table.image_id)],
)

/**
 * Names are not unique here, so two concepts, or even one, may carry the same alias, and a lookup
 * by name has to expect several rows. Trashing a concept sets `deleted_at` on the concept alone.
 * Its aliases still look live, and a search has to test both rows. `position` may be null and may
 * repeat; SQLite sorts nulls first in ascending order, so an alias without a position comes before
 * one at 0.
 */
export const conceptAliasesTable = workTable(
  'concept_aliases',
  {
    id: rowId(),
    uuid: syncIdentity(),
    concept_id: conceptId(),
    name: text().notNull(),
    position: integer(),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp(),
  },
  table => [
    index('concept_aliases_concept_position_idx').on(table.concept_id, table.position),
    index('concept_aliases_deleted_at_idx').on(table.deleted_at),
  ],
)

/** A span of the story calendar. Months are numbers of the calendar, not row ids. */
const storyDates = () => ({
  start_year: integer(),
  start_month: integer(),
  start_day: integer(),
  start_era_id: integer(),
  end_year: integer(),
  end_month: integer(),
  end_day: integer(),
  end_era_id: integer(),
})

/** One story date that several date attributes share. */
export const linkedDatesTable = workTable('linked_dates', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  ...storyDates(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/** The attributes of concepts and segments; those of one entity with the same key form a group. */
export const attributesTable = workTable(
  'attributes',
  {
    id: rowId(),
    uuid: syncIdentity(),
    entity_type: text({ enum: ['concept', 'segment'] }).notNull(),
    entity_id: integer().notNull(),
    key: text().notNull(),
    value: text().notNull(),
    attribute_type: text({ enum: ['text', 'number', 'date'] })
      .notNull()
      .default('text'),
    ...storyDates(),
    linked_date_id: integer().references(() => linkedDatesTable.id, { onDelete: 'restrict' }),
    color: text(),
    position: integer(),
    timeline_label_pinned: setting(integer({ mode: 'boolean' }).notNull().default(false)),
    created_at: createdAt(),
    updated_at: timestamp().notNull().default(now),
    deleted_at: timestamp(),
  },
  table => [
    index('attributes_entity_idx').on(table.entity_type, table.entity_id),
    index('attributes_key_idx').on(table.key),
    index('attributes_deleted_at_idx').on(table.deleted_at),
  ],
)

/** Which parts of the side panel are shown: for the project, for a type or for one concept. */
export const conceptSidebarVisibilityTable = settingsTable(
  'concept_sidebar_visibility',
  {
    id: rowId(),
    project_id: projectId(),
    type_id: integer().references(() => entityTypesTable.id, { onDelete: 'cascade' }),
    concept_id: integer().references(() => conceptsTable.id, { onDelete: 'cascade' }),
    section: text({ enum: ['image', 'names', 'type', 'attributes', 'connections'] }).notNull(),
    visible: integer({ mode: 'boolean' }).notNull(),
  },
  table => [
    index('concept_sidebar_visibility_lookup').on(table.project_id, table.concept_id),
    uniqueIndex('concept_sidebar_visibility_project')
      .on(table.project_id, table.section)
      .where(sql`type_id IS NULL AND concept_id IS NULL`),
    uniqueIndex('concept_sidebar_visibility_type')
      .on(table.project_id, table.type_id, table.section)
      .where(sql`type_id IS NOT NULL`),
    uniqueIndex('concept_sidebar_visibility_concept')
      .on(table.project_id, table.concept_id, table.section)
      .where(sql`concept_id IS NOT NULL`),
    check('concept_sidebar_visibility_owner', sql`type_id IS NULL OR concept_id IS NULL`),
  ],
)
