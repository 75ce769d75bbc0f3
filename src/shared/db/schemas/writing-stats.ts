import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, updatedAt } from '../columns'
import { projectsTable } from './project'

export const wordCountEventsTable = sqliteTable(
  'word_count_events',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    entity_type: text('entity_type', {
      enum: ['segment', 'concept', 'relationship', 'manuscript', 'manuscript_entry', 'project'],
    }).notNull(),
    entity_id: integer('entity_id').notNull(),
    parent_entity_type: text('parent_entity_type'),
    parent_entity_id: integer('parent_entity_id'),
    source_field: text('source_field').notNull().default('description'),
    title_snapshot: text('title_snapshot'),
    words_added: integer('words_added').notNull().default(0),
    words_removed: integer('words_removed').notNull().default(0),
    net_words: integer('net_words').notNull(),
    previous_word_count: integer('previous_word_count'),
    new_word_count: integer('new_word_count'),
    date_key: text('date_key').notNull(),
    event_source: text('event_source').notNull().default('activity'),
    created_at: createdAt(),
  },
  table => [
    index('word_count_events_project_date_idx').on(table.project_id, table.date_key),
    index('word_count_events_project_entity_date_idx').on(
      table.project_id,
      table.entity_type,
      table.entity_id,
      table.date_key,
    ),
  ],
)

export const projectWordCountTotalsTable = sqliteTable('project_word_count_totals', {
  project_id: integer('project_id')
    .primaryKey()
    .references(() => projectsTable.id, { onDelete: 'cascade' }),
  total_words: integer('total_words').notNull().default(0),
  is_stale: integer('is_stale').notNull().default(1),
  updated_at: updatedAt(),
})

export const dailyWordCountsTable = sqliteTable(
  'daily_word_counts',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    entity_type: text('entity_type').notNull(),
    entity_id: integer('entity_id').notNull(),
    date: text('date').notNull(),
    word_count: integer('word_count').notNull(),
    words_added: integer('words_added').notNull().default(0),
    words_removed: integer('words_removed').notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('daily_word_counts_project_date_idx').on(table.project_id, table.date),
    uniqueIndex('daily_word_counts_project_id_entity_type_entity_id_date_unique').on(
      table.project_id,
      table.entity_type,
      table.entity_id,
      table.date,
    ),
  ],
)

export const dailyWritingStatsTable = sqliteTable(
  'daily_writing_stats',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    date: text('date').notNull(),
    words_written: integer('words_written').notNull().default(0),
    goal_words: integer('goal_words'),
    required_words: integer('required_words'),
    starting_word_count: integer('starting_word_count').notNull().default(0),
  },
  table => [
    uniqueIndex('daily_writing_stats_project_id_date_unique').on(table.project_id, table.date),
  ],
)
