/*
 * Stores typed links between concepts and segments, their attributes and the order in which an
 * entity shows them. Deletion runs down a chain: a type takes its relationships with it, and each
 * relationship takes its attributes and item order rows. Setting `deleted_at` is an ordinary
 * update and starts none of these cascades. Group order rows name their entity without a foreign
 * key, so they lie outside the chain.
 */
import { index, integer, text, unique } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { workTable } from '../ownership'
import { projectsTable } from './project'
import { foldersTable } from './segment'

/**
 * One half of a reference whose other half is an id column; neither means anything alone. The
 * default makes a forgotten kind silent: an insert for segment 12 that leaves out `source_type` is
 * stored as concept 12.
 */
const relatedKind = () =>
  text({ enum: ['concept', 'segment'] })
    .notNull()
    .default('concept')

/** A type in the trash keeps its name taken. */
export const relationshipTypesTable = workTable(
  'relationship_types',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer().references(() => projectsTable.id, { onDelete: 'cascade' }),
    folder_id: integer().references(() => foldersTable.id, { onDelete: 'set null' }),
    name: text().notNull(),
    description: text(),
    icon: text(),
    color: text(),
    source_label: text(),
    target_label: text(),
    created_at: createdAt(),
    updated_at: timestamp().notNull().default(now),
    deleted_at: timestamp(),
  },
  table => [unique().on(table.project_id, table.name)],
)

/**
 * An entity can stand at either end, so finding all relationships of concept 4 means asking for it
 * as source and as target; each side has its own index. The ends have no foreign key because their
 * table depends on the kind. Nothing makes a pair of ends unique, so the same two entities may be
 * linked more than once, even with one type. There is no project column: the project is reached
 * through the type, whose `project_id` may be null.
 */
export const relationshipsTable = workTable(
  'relationships',
  {
    id: rowId(),
    uuid: syncIdentity(),
    source_type: relatedKind(),
    source_id: integer().notNull(),
    target_type: relatedKind(),
    target_id: integer().notNull(),
    type_id: integer()
      .notNull()
      .references(() => relationshipTypesTable.id, { onDelete: 'cascade' }),
    notes: text(),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp(),
  },
  table => [
    index('relationships_source_idx').on(table.source_type, table.source_id),
    index('relationships_target_idx').on(table.target_type, table.target_id),
    index('relationships_deleted_at_idx').on(table.deleted_at),
  ],
)

/**
 * A key occurs once per relationship, and a row with `deleted_at` set still counts. If 'age' is in
 * the trash, inserting 'age' again for that relationship fails until the old row is restored or
 * removed. The default of `updated_at` fills the value at insert and does not touch it on later
 * updates.
 */
export const relationshipAttributesTable = workTable(
  'relationship_attributes',
  {
    id: rowId(),
    uuid: syncIdentity(),
    relationship_id: integer()
      .notNull()
      .references(() => relationshipsTable.id, { onDelete: 'cascade' }),
    key: text().notNull(),
    value: text().notNull(),
    created_at: createdAt(),
    updated_at: timestamp().notNull().default(now),
    deleted_at: timestamp(),
  },
  table => [unique().on(table.relationship_id, table.key)],
)

/** The order of the groups in one entity's list of relationships. */
export const relationshipGroupOrderTable = workTable(
  'relationship_group_order',
  {
    id: rowId(),
    entity_type: relatedKind(),
    entity_id: integer().notNull(),
    group_key: text().notNull(),
    position: integer().notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    unique().on(table.entity_type, table.entity_id, table.group_key),
    index('relationship_group_order_entity_idx').on(table.entity_type, table.entity_id),
  ],
)

/** The order of the relationships within one such group. */
export const relationshipItemOrderTable = workTable(
  'relationship_item_order',
  {
    id: rowId(),
    entity_type: relatedKind(),
    entity_id: integer().notNull(),
    group_key: text().notNull(),
    relationship_id: integer()
      .notNull()
      .references(() => relationshipsTable.id, { onDelete: 'cascade' }),
    position: integer().notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    unique().on(table.entity_type, table.entity_id, table.group_key, table.relationship_id),
    index('relationship_item_order_group_idx').on(
      table.entity_type,
      table.entity_id,
      table.group_key,
    ),
  ],
)
