/*
 * Stores speaker attributions found in segments and the switches for a project's text services.
 * The unique index allows one row, and so one speaker, for a dialogue id within a segment, which
 * means a rebuild has to replace or update old rows before it adds the same id again. Really
 * deleting the speaking concept removes its attributions.
 */
import { sql } from 'drizzle-orm'
import { check, index, integer, primaryKey, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, timestamp } from '../columns'
import { derivedTable, settingsTable } from '../ownership'
import { conceptId } from './concept'
import { projectId } from './project'
import { segmentId } from './segment'

/** Who speaks which passage of a segment; rebuilt from the text at every save. */
export const dialogueAttributionsTable = derivedTable(
  'dialogue_attributions',
  {
    id: rowId(),
    project_id: projectId(),
    segment_id: segmentId(),
    dialogue_id: text().notNull(),
    speaker_concept_id: conceptId(),
    block_id: text(),
    dialogue_text: text().notNull(),
    word_count: integer().notNull(),
    start_offset: integer().notNull(),
    end_offset: integer().notNull(),
    created_at: createdAt(),
    updated_at: timestamp().notNull().default(now),
  },
  table => [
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

/**
 * The composite key gives one row per project and service, and `enabled` has no default, so a
 * missing row means that no choice was stored. The enum of `service_id` binds TypeScript alone,
 * whereas the check on `enabled` holds in SQLite itself. The older and newer names are different
 * keys, so one project can hold a row under both.
 */
export const projectServicePreferencesTable = settingsTable(
  'project_service_preferences',
  {
    project_id: projectId(),
    /** The last is the older name of the first. */
    service_id: text({
      enum: ['segment-overlap', 'dialogue-intelligence', 'connection-suggestions'],
    }).notNull(),
    enabled: integer({ mode: 'boolean' }).notNull(),
  },
  table => [
    primaryKey({ columns: [table.project_id, table.service_id] }),
    check('project_service_enabled_boolean', sql`enabled IN (0, 1)`),
  ],
)
