import { sql } from 'drizzle-orm'
import {
  type AnySQLiteColumn,
  check,
  index,
  integer,
  real,
  sqliteTable,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { imagesTable } from './media'
import { projectsTable } from './project'
import { foldersTable } from './segment'
import { linkedDatesTable } from './timeline'

export const entityTypesTable = sqliteTable(
  'entity_types',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    parent_type_id: integer('parent_type_id').references(
      (): AnySQLiteColumn => entityTypesTable.id,
      { onDelete: 'cascade' },
    ),
    name: text('name').notNull(),
    description: text('description'),
    icon: text('icon'),
    color: text('color'),
    exclude_from_word_count: integer('exclude_from_word_count').default(0),
    position: integer('position'),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    index('entity_types_project_parent_idx').on(table.project_id, table.parent_type_id),
    index('entity_types_project_position_idx').on(table.project_id, table.position),
    index('entity_types_deleted_at_idx').on(table.deleted_at),
    uniqueIndex('entity_types_uuid_unique').on(table.uuid),
  ],
)

export const conceptsTable = sqliteTable(
  'concepts',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    folder_id: integer('folder_id').references(() => foldersTable.id, { onDelete: 'set null' }),
    name: text('name').notNull(),
    icon: text('icon'),
    color: text('color'),
    type_id: integer('type_id').references(() => entityTypesTable.id, { onDelete: 'cascade' }),
    description: text('description'),
    content_hash: text('content_hash'),
    editor_background_color: text('editor_background_color'),
    editor_background_opacity: real('editor_background_opacity'),
    editor_text_color: text('editor_text_color'),
    editor_background_image_id: integer('editor_background_image_id').references(
      () => imagesTable.id,
      { onDelete: 'set null' },
    ),
    editor_background_image_opacity: real('editor_background_image_opacity').default(0.25),
    editor_background_image_size: text('editor_background_image_size', {
      enum: ['cover', 'contain', 'auto'],
    })
      .notNull()
      .default('cover'),
    editor_background_image_position_x: real('editor_background_image_position_x')
      .notNull()
      .default(50),
    editor_background_image_position_y: real('editor_background_image_position_y')
      .notNull()
      .default(50),
    editor_background_image_blur: real('editor_background_image_blur').notNull().default(0),
    editor_background_image_zoom: real('editor_background_image_zoom').notNull().default(1),
    editor_background_image_mode: text('editor_background_image_mode', {
      enum: ['custom', 'none', 'studio'],
    }),
    position: integer('position'),
    word_count: integer('word_count'),
    exclude_from_word_count: integer('exclude_from_word_count').default(0),
    picture_id: integer('picture_id').references(() => imagesTable.id, { onDelete: 'set null' }),
    displayed_image_id: integer('displayed_image_id').references(() => imagesTable.id, {
      onDelete: 'set null',
    }),
    picture_position_x: text('picture_position_x'),
    picture_position_y: text('picture_position_y'),
    banner_mode: text('banner_mode').notNull().default('hidden'),
    banner_image_id: integer('banner_image_id').references(() => imagesTable.id, {
      onDelete: 'set null',
    }),
    banner_position_x: text('banner_position_x'),
    banner_position_y: text('banner_position_y'),
    sidebar_section_order: text('sidebar_section_order'),
    readonly: integer('readonly').default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    index('concepts_project_type_idx').on(table.project_id, table.type_id),
    index('concepts_deleted_at_idx').on(table.deleted_at),
    index('concepts_type_position_idx').on(table.type_id, table.position),
    uniqueIndex('concepts_uuid_unique').on(table.uuid),
  ],
)

export const conceptImagesTable = sqliteTable(
  'concept_images',
  {
    id: rowId(),
    concept_id: integer('concept_id')
      .notNull()
      .references(() => conceptsTable.id, { onDelete: 'cascade' }),
    image_id: integer('image_id')
      .notNull()
      .references(() => imagesTable.id, { onDelete: 'cascade' }),
    position: integer('position'),
    picture_position_x: text('picture_position_x'),
    picture_position_y: text('picture_position_y'),
    created_at: createdAt(),
  },
  table => [
    index('concept_images_concept_idx').on(table.concept_id),
    index('concept_images_image_idx').on(table.image_id),
    uniqueIndex('concept_images_concept_id_image_id_unique').on(table.concept_id, table.image_id),
  ],
)

export const attributesTable = sqliteTable(
  'attributes',
  {
    id: rowId(),
    uuid: syncIdentity(),
    entity_type: text('entity_type', { enum: ['concept', 'segment'] }).notNull(),
    entity_id: integer('entity_id').notNull(),
    key: text('key').notNull(),
    value: text('value').notNull(),
    attribute_type: text('attribute_type', { enum: ['text', 'number', 'date'] })
      .notNull()
      .default('text'),
    start_year: integer('start_year'),
    start_month: integer('start_month'),
    start_day: integer('start_day'),
    start_era_id: integer('start_era_id'),
    end_year: integer('end_year'),
    end_month: integer('end_month'),
    end_day: integer('end_day'),
    end_era_id: integer('end_era_id'),
    linked_date_id: integer('linked_date_id').references(() => linkedDatesTable.id, {
      onDelete: 'restrict',
    }),
    color: text('color'),
    position: integer('position'),
    timeline_label_pinned: integer('timeline_label_pinned', { mode: 'boolean' })
      .notNull()
      .default(false),
    created_at: createdAt(),
    updated_at: timestamp('updated_at').notNull().default(now),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    index('attributes_entity_idx').on(table.entity_type, table.entity_id),
    index('attributes_key_idx').on(table.key),
    index('attributes_deleted_at_idx').on(table.deleted_at),
    uniqueIndex('attributes_uuid_unique').on(table.uuid),
  ],
)

export const conceptAliasesTable = sqliteTable(
  'concept_aliases',
  {
    id: rowId(),
    uuid: syncIdentity(),
    concept_id: integer('concept_id')
      .notNull()
      .references(() => conceptsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    position: integer('position'),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    index('concept_aliases_concept_idx').on(table.concept_id),
    index('concept_aliases_concept_position_idx').on(table.concept_id, table.position),
    index('concept_aliases_deleted_at_idx').on(table.deleted_at),
    uniqueIndex('concept_aliases_uuid_unique').on(table.uuid),
  ],
)

export const conceptSidebarVisibilityTable = sqliteTable(
  'concept_sidebar_visibility',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    type_id: integer('type_id').references(() => entityTypesTable.id, { onDelete: 'cascade' }),
    concept_id: integer('concept_id').references(() => conceptsTable.id, { onDelete: 'cascade' }),
    section: text('section', {
      enum: ['image', 'names', 'type', 'attributes', 'connections'],
    }).notNull(),
    visible: integer('visible', { mode: 'boolean' }).notNull(),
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
