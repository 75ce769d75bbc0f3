import { sql } from 'drizzle-orm'
import { integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectsTable } from './project'

export const labelsTable = sqliteTable(
  'labels',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    color: text('color').default('#6b7280'),
    description: text('description'),
    position: integer('position').notNull().default(0),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    uniqueIndex('labels_project_id_name_unique')
      .on(table.project_id, table.name)
      .where(sql`deleted_at is null`),
    uniqueIndex('labels_uuid_unique').on(table.uuid),
  ],
)

export const labelScopesJunctionTable = sqliteTable(
  'label_scopes_junction',
  {
    id: rowId(),
    label_id: integer('label_id')
      .notNull()
      .references(() => labelsTable.id, { onDelete: 'cascade' }),
    scope: text('scope', {
      enum: ['unscoped', 'segment', 'image', 'concept', 'note', 'kanban', 'folder', 'block'],
    }).notNull(),
    created_at: createdAt(),
  },
  table => [
    uniqueIndex('label_scopes_junction_label_id_scope_unique').on(table.label_id, table.scope),
  ],
)

export const entityLabelsJunctionTable = sqliteTable(
  'entity_labels_junction',
  {
    id: rowId(),
    entity_type: text('entity_type', {
      enum: ['segment', 'image', 'concept', 'note', 'kanban', 'folder', 'block'],
    }).notNull(),
    entity_id: integer('entity_id').notNull(),
    label_id: integer('label_id')
      .notNull()
      .references(() => labelsTable.id, { onDelete: 'cascade' }),
    position: integer('position').notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    uniqueIndex('entity_labels_junction_entity_type_entity_id_label_id_unique').on(
      table.entity_type,
      table.entity_id,
      table.label_id,
    ),
  ],
)
