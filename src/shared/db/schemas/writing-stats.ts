/*
 * Records changes in word counts as events and keeps totals per project, per text and per day
 * beside them. Events name their text without a foreign key, so they survive its deletion and go
 * only with the project; `title_snapshot` can still hold a name for it. A new total starts as
 * stale, which keeps its default of 0 from being taken for a real count. `net_words` has no
 * default and is not computed by the database, so whoever adds an event must supply it.
 */
import { index, integer, text, unique } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, updatedAt } from '../columns'
import { derivedTable, workTable } from '../ownership'
import { projectId } from './project'

/** What has words that count towards the writer's day. */
const countedEntity = () =>
  text({
    enum: ['segment', 'concept', 'relationship', 'manuscript', 'manuscript_entry', 'project'],
  })

/** One change of one text's word count; rows are only added. */
export const wordCountEventsTable = workTable(
  'word_count_events',
  {
    id: rowId(),
    project_id: projectId(),
    entity_type: countedEntity().notNull(),
    entity_id: integer().notNull(),
    parent_entity_type: text({ enum: ['segment', 'concept', 'manuscript'] }),
    parent_entity_id: integer(),
    source_field: text({ enum: ['description', 'notes'] })
      .notNull()
      .default('description'),
    title_snapshot: text(),
    words_added: integer().notNull().default(0),
    words_removed: integer().notNull().default(0),
    net_words: integer().notNull(),
    previous_word_count: integer(),
    new_word_count: integer(),
    date_key: text().notNull(),
    event_source: text({ enum: ['activity', 'duplicate', 'table-of-contents', 'daily_backfill'] })
      .notNull()
      .default('activity'),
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

/**
 * A kept copy of each project's word total. Triggers mark it stale when anything it depends on
 * changes; whoever finds it stale counts anew.
 */
export const projectWordCountTotalsTable = derivedTable('project_word_count_totals', {
  project_id: projectId().primaryKey(),
  total_words: integer().notNull().default(0),
  is_stale: integer().notNull().default(1),
  updated_at: updatedAt(),
})

/**
 * However many events a text has in a day, it has one row here for that date, which the unique key
 * enforces. `word_count` must be given, while the added and removed words start at 0. The unique
 * key has the entity before the date, so the separate index on project and date serves reads of a
 * whole day.
 */
export const dailyWordCountsTable = derivedTable(
  'daily_word_counts',
  {
    id: rowId(),
    project_id: projectId(),
    entity_type: countedEntity().notNull(),
    entity_id: integer().notNull(),
    date: text().notNull(),
    word_count: integer().notNull(),
    words_added: integer().notNull().default(0),
    words_removed: integer().notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('daily_word_counts_project_date_idx').on(table.project_id, table.date),
    unique().on(table.project_id, table.entity_type, table.entity_id, table.date),
  ],
)

/**
 * One row for each project and date. `goal_words` and `required_words` may be null, which keeps
 * "no value stored" apart from a value of 0; the other counts fall back to 0.
 */
export const dailyWritingStatsTable = derivedTable(
  'daily_writing_stats',
  {
    id: rowId(),
    project_id: projectId(),
    date: text().notNull(),
    words_written: integer().notNull().default(0),
    goal_words: integer(),
    required_words: integer(),
    starting_word_count: integer().notNull().default(0),
  },
  table => [unique().on(table.project_id, table.date)],
)
