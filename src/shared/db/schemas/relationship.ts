import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectsTable } from './project'
import { foldersTable } from './segment'

export const relationshipTypesTable = sqliteTable(
  'relationship_types',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id').references(() => projectsTable.id, { onDelete: 'cascade' }),
    folder_id: integer('folder_id').references(() => foldersTable.id, { onDelete: 'set null' }),
    name: text('name').notNull(),
    description: text('description'),
    icon: text('icon'),
    color: text('color'),
    source_label: text('source_label'),
    target_label: text('target_label'),
    created_at: createdAt(),
    updated_at: timestamp('updated_at').notNull().default(now),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    uniqueIndex('relationship_types_project_id_name_unique').on(table.project_id, table.name),
    uniqueIndex('relationship_types_uuid_unique').on(table.uuid),
  ],
)

export const relationshipsTable = sqliteTable(
  'relationships',
  {
    id: rowId(),
    uuid: syncIdentity(),
    source_type: text('source_type', { enum: ['concept', 'segment'] })
      .notNull()
      .default('concept'),
    source_id: integer('source_id').notNull(),
    target_type: text('target_type', { enum: ['concept', 'segment'] })
      .notNull()
      .default('concept'),
    target_id: integer('target_id').notNull(),
    type_id: integer('type_id')
      .notNull()
      .references(() => relationshipTypesTable.id, { onDelete: 'cascade' }),
    notes: text('notes'),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    index('relationships_source_idx').on(table.source_type, table.source_id),
    index('relationships_target_idx').on(table.target_type, table.target_id),
    index('relationships_type_idx').on(table.type_id),
    index('relationships_deleted_at_idx').on(table.deleted_at),
    uniqueIndex('relationships_uuid_unique').on(table.uuid),
  ],
)

export const relationshipAttributesTable = sqliteTable(
  'relationship_attributes',
  {
    id: rowId(),
    uuid: syncIdentity(),
    relationship_id: integer('relationship_id')
      .notNull()
      .references(() => relationshipsTable.id, { onDelete: 'cascade' }),
    key: text('key').notNull(),
    value: text('value').notNull(),
    created_at: createdAt(),
    updated_at: timestamp('updated_at').notNull().default(now),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    uniqueIndex('relationship_attributes_relationship_id_key_unique').on(
      table.relationship_id,
      table.key,
    ),
    uniqueIndex('relationship_attributes_uuid_unique').on(table.uuid),
  ],
)

export const relationshipGroupOrderTable = sqliteTable(
  'relationship_group_order',
  {
    id: rowId(),
    entity_type: text('entity_type', { enum: ['concept', 'segment'] })
      .notNull()
      .default('concept'),
    entity_id: integer('entity_id').notNull(),
    group_key: text('group_key').notNull(),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('relationship_group_order_entity_type_entity_id_group_key_unique').on(
      table.entity_type,
      table.entity_id,
      table.group_key,
    ),
    index('relationship_group_order_entity_idx').on(table.entity_type, table.entity_id),
  ],
)

export const relationshipItemOrderTable = sqliteTable(
  'relationship_item_order',
  {
    id: rowId(),
    entity_type: text('entity_type', { enum: ['concept', 'segment'] })
      .notNull()
      .default('concept'),
    entity_id: integer('entity_id').notNull(),
    group_key: text('group_key').notNull(),
    relationship_id: integer('relationship_id')
      .notNull()
      .references(() => relationshipsTable.id, { onDelete: 'cascade' }),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex(
      'relationship_item_order_entity_type_entity_id_group_key_relationship_id_unique',
    ).on(table.entity_type, table.entity_id, table.group_key, table.relationship_id),
    index('relationship_item_order_group_idx').on(
      table.entity_type,
      table.entity_id,
      table.group_key,
    ),
    index('concept_relationship_item_order_relationship_idx').on(table.relationship_id),
  ],
)
