import { sql } from 'drizzle-orm'
import {
  check,
  index,
  integer,
  primaryKey,
  sqliteTable,
  text,
  uniqueIndex,
} from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, timestamp } from '../columns'
import { conceptsTable } from './concept'
import { projectsTable } from './project'
import { segmentsTable } from './segment'

export const dialogueAttributionsTable = sqliteTable(
  'dialogue_attributions',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    segment_id: integer('segment_id')
      .notNull()
      .references(() => segmentsTable.id, { onDelete: 'cascade' }),
    dialogue_id: text('dialogue_id').notNull(),
    speaker_concept_id: integer('speaker_concept_id')
      .notNull()
      .references(() => conceptsTable.id, { onDelete: 'cascade' }),
    block_id: text('block_id'),
    dialogue_text: text('dialogue_text').notNull(),
    word_count: integer('word_count').notNull(),
    start_offset: integer('start_offset').notNull(),
    end_offset: integer('end_offset').notNull(),
    created_at: createdAt(),
    updated_at: timestamp('updated_at').notNull().default(now),
  },
  table => [
    index('dialogue_attributions_segment_idx').on(table.segment_id),
    index('dialogue_attributions_concept_idx').on(table.speaker_concept_id),
    uniqueIndex('dialogue_attributions_segment_dialogue_unique').on(
      table.project_id,
      table.segment_id,
      table.dialogue_id,
    ),
    index('dialogue_attributions_speaker_idx').on(
      table.project_id,
      table.speaker_concept_id,
      table.segment_id,
    ),
  ],
)

export const projectServicePreferencesTable = sqliteTable(
  'project_service_preferences',
  {
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    service_id: text('service_id', {
      enum: ['segment-overlap', 'dialogue-intelligence'],
    }).notNull(),
    enabled: integer('enabled', { mode: 'boolean' }).notNull(),
  },
  table => [
    primaryKey({ columns: [table.project_id, table.service_id] }),
    check('project_service_enabled_boolean', sql`enabled IN (0, 1)`),
  ],
)
