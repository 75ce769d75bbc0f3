/*
 * Holds what is found in the text of documents: a search row for each, the links between them and
 * the web addresses they use. A document is a kind plus an id with no foreign key, so the database
 * removes these rows with the project but not with the document. The unique keys leave one row for
 * each source and target, and `occurrence_count` carries repeated uses. Links are indexed from
 * both ends, so that outgoing links and backlinks can both be found without reading a whole
 * project.
 */
import { foreignKey, index, integer, text, unique } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { derived, derivedTable, workTable } from '../ownership'
import { projectId } from './project'

/** One document's name and plain text; triggers keep the full-text table `search_index_fts` in step. */
export const searchIndexTable = derivedTable(
  'search_index',
  {
    id: rowId(),
    project_id: projectId(),
    entity_type: text({ enum: ['segment', 'concept', 'note'] }).notNull(),
    entity_id: integer().notNull(),
    name: text().notNull(),
    content_text: text(),
    icon: text(),
    updated_at: timestamp(),
    created_at: createdAt(),
  },
  table => [
    unique().on(table.project_id, table.entity_type, table.entity_id),
    index('idx_search_index_entity').on(table.entity_type, table.entity_id),
  ],
)

/** Which document leads to which; rebuilt from the text at every save. */
export const entityLinksTable = derivedTable(
  'entity_links',
  {
    id: rowId(),
    project_id: projectId(),
    source_type: text({ enum: ['segment', 'concept', 'note'] }).notNull(),
    source_id: integer().notNull(),
    target_type: text({ enum: ['concept', 'segment', 'note', 'image'] }).notNull(),
    target_id: integer().notNull(),
    context: text(),
    occurrence_count: integer().notNull().default(1),
    created_at: createdAt(),
    updated_at: timestamp().notNull().default(now),
  },
  table => [
    unique().on(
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
  ],
)

/**
 * Addresses that normalise to the same text share one row within a project, while `url` is kept
 * beside the normalised form. The second unique key, on `id` and `project_id`, looks redundant but
 * is needed: SQLite demands a unique index on exactly the columns that a composite foreign key
 * refers to, and `externalLinkOccurrencesTable` refers to this pair. It ties an occurrence to the
 * link's own project: for link 9 of project 2, an occurrence with (9, 2) is accepted and one with
 * (9, 3) refused. `usage_count` and `last_used_at` are marked as derived, unlike the rest of the
 * row.
 */
export const projectExternalLinksTable = workTable(
  'project_external_links',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: projectId(),
    title: text().notNull(),
    url: text().notNull(),
    normalized_url: text().notNull(),
    domain: text(),
    note: text(),
    usage_count: derived(integer().notNull().default(0)),
    last_used_at: derived(timestamp()),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    unique().on(table.project_id, table.normalized_url),
    unique().on(table.id, table.project_id),
  ],
)

/** The use of one web address in one document. */
export const externalLinkOccurrencesTable = derivedTable(
  'external_link_occurrences',
  {
    id: rowId(),
    project_id: projectId(),
    external_link_id: integer()
      .notNull()
      .references(() => projectExternalLinksTable.id, { onDelete: 'cascade' }),
    source_type: text({ enum: ['segment', 'concept', 'note'] }).notNull(),
    source_id: integer().notNull(),
    link_text: text().notNull().default(''),
    context: text().notNull().default(''),
    occurrence_count: integer().notNull().default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    unique().on(table.project_id, table.external_link_id, table.source_type, table.source_id),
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
