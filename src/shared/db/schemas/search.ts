import { foreignKey, index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { projectsTable } from './project'

export const searchIndexTable = sqliteTable(
  'search_index',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    entity_type: text('entity_type', { enum: ['segment', 'concept', 'note'] }).notNull(),
    entity_id: integer('entity_id').notNull(),
    name: text('name').notNull(),
    content_text: text('content_text'),
    icon: text('icon'),
    updated_at: timestamp('updated_at'),
    created_at: createdAt(),
  },
  table => [
    uniqueIndex('search_index_project_id_entity_type_entity_id_unique').on(
      table.project_id,
      table.entity_type,
      table.entity_id,
    ),
    index('idx_search_index_entity').on(table.entity_type, table.entity_id),
    index('idx_search_index_project').on(table.project_id),
  ],
)

export const entityLinksTable = sqliteTable(
  'entity_links',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    source_type: text('source_type', { enum: ['segment', 'concept', 'note'] }).notNull(),
    source_id: integer('source_id').notNull(),
    target_type: text('target_type', { enum: ['concept', 'segment', 'note', 'image'] }).notNull(),
    target_id: integer('target_id').notNull(),
    context: text('context'),
    occurrence_count: integer('occurrence_count').notNull().default(1),
    created_at: createdAt(),
    updated_at: timestamp('updated_at').notNull().default(now),
  },
  table => [
    uniqueIndex('entity_links_project_id_source_type_source_id_target_type_target_id_unique').on(
      table.project_id,
      table.source_type,
      table.source_id,
      table.target_type,
      table.target_id,
    ),
    index('idx_entity_links_target').on(table.project_id, table.target_type, table.target_id),
    index('idx_entity_links_source').on(table.project_id, table.source_type, table.source_id),
    index('idx_entity_links_story_graph_mentions').on(
      table.project_id,
      table.source_type,
      table.target_type,
    ),
    index('idx_entity_links_project').on(table.project_id),
  ],
)

export const projectExternalLinksTable = sqliteTable(
  'project_external_links',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    title: text('title').notNull(),
    url: text('url').notNull(),
    normalized_url: text('normalized_url').notNull(),
    domain: text('domain'),
    note: text('note'),
    usage_count: integer('usage_count').notNull().default(0),
    last_used_at: timestamp('last_used_at'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('project_external_links_project_id_normalized_url_unique').on(
      table.project_id,
      table.normalized_url,
    ),
    uniqueIndex('project_external_links_id_project_id_unique').on(table.id, table.project_id),
    index('idx_project_external_links_project').on(table.project_id),
    uniqueIndex('project_external_links_uuid_unique').on(table.uuid),
  ],
)

export const externalLinkOccurrencesTable = sqliteTable(
  'external_link_occurrences',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    external_link_id: integer('external_link_id')
      .notNull()
      .references(() => projectExternalLinksTable.id, { onDelete: 'cascade' }),
    source_type: text('source_type').notNull(),
    source_id: integer('source_id').notNull(),
    link_text: text('link_text').notNull().default(''),
    context: text('context').notNull().default(''),
    occurrence_count: integer('occurrence_count').notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex(
      'external_link_occurrences_project_id_external_link_id_source_type_source_id_unique',
    ).on(table.project_id, table.external_link_id, table.source_type, table.source_id),
    index('idx_external_link_occurrences_link').on(table.external_link_id),
    index('idx_external_link_occurrences_source').on(
      table.project_id,
      table.source_type,
      table.source_id,
    ),
    foreignKey({
      columns: [table.external_link_id, table.project_id],
      foreignColumns: [projectExternalLinksTable.id, projectExternalLinksTable.project_id],
    }).onDelete('cascade'),
  ],
)
