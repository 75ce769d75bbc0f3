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
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { attributesTable, conceptsTable } from './concept'
import { projectsTable } from './project'
import { segmentsTable } from './segment'

export const linkedDatesTable = sqliteTable(
  'linked_dates',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    start_year: integer('start_year'),
    start_month: integer('start_month'),
    start_day: integer('start_day'),
    start_era_id: integer('start_era_id'),
    end_year: integer('end_year'),
    end_month: integer('end_month'),
    end_day: integer('end_day'),
    end_era_id: integer('end_era_id'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    index('linked_dates_project_idx').on(table.project_id),
    uniqueIndex('linked_dates_uuid_unique').on(table.uuid),
  ],
)

export const legacyOrphanDatesTable = sqliteTable(
  'legacy_orphan_dates',
  {
    id: rowId(),
    source_date_id: integer('source_date_id').notNull(),
    project_id: integer('project_id'),
    concept_id: integer('concept_id'),
    label: text('label').notNull(),
    start_year: integer('start_year'),
    start_month: integer('start_month'),
    start_day: integer('start_day'),
    duration_days: integer('duration_days'),
    era_id: integer('era_id'),
    description: text('description'),
    color: text('color'),
    position: integer('position'),
    deleted_at: integer('deleted_at'),
    reason: text('reason').notNull(),
    archived_at: timestamp('archived_at').notNull().default(now),
  },
  table => [index('legacy_orphan_dates_source_idx').on(table.source_date_id)],
)

export const conceptDatesTable = sqliteTable(
  'concept_dates',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id').references(() => projectsTable.id, { onDelete: 'cascade' }),
    concept_id: integer('concept_id').references(() => conceptsTable.id, { onDelete: 'cascade' }),
    label: text('label').notNull(),
    start_year: integer('start_year'),
    start_month: integer('start_month'),
    start_day: integer('start_day'),
    duration_days: integer('duration_days'),
    era_id: integer('era_id'),
    description: text('description'),
    color: text('color'),
    position: integer('position'),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp('deleted_at'),
  },
  table => [
    index('concept_dates_concept_idx').on(table.concept_id),
    index('concept_dates_project_year_idx').on(table.project_id, table.start_year),
    index('concept_dates_concept_year_idx').on(table.concept_id, table.start_year),
    index('concept_dates_deleted_at_idx').on(table.deleted_at),
    uniqueIndex('concept_dates_uuid_unique').on(table.uuid),
    check('concept_dates_owner_check', sql`project_id IS NOT NULL OR concept_id IS NOT NULL`),
  ],
)

export const relativeDateAttributesTable = sqliteTable(
  'relative_date_attributes',
  {
    attribute_id: integer('attribute_id')
      .primaryKey()
      .references(() => attributesTable.id, { onDelete: 'cascade' }),
    source_attribute_id: integer('source_attribute_id')
      .notNull()
      .references(() => attributesTable.id, { onDelete: 'restrict' }),
    source_endpoint: text('source_endpoint').notNull(),
    direction: text('direction', { enum: ['before', 'after'] }).notNull(),
    years: integer('years'),
    months: integer('months'),
    weeks: integer('weeks'),
    days: integer('days'),
  },
  table => [
    index('relative_date_attributes_source_idx').on(table.source_attribute_id),
    check(
      'relative_date_attributes_valid',
      sql`source_endpoint IN ('start', 'end') AND direction IN ('before', 'after') AND (years IS NULL OR years > 0) AND (months IS NULL OR months > 0) AND (weeks IS NULL OR weeks > 0) AND (days IS NULL OR days > 0) AND (years IS NOT NULL OR months IS NOT NULL OR weeks IS NOT NULL OR days IS NOT NULL)`,
    ),
  ],
)

export const timelineDateConceptsTable = sqliteTable(
  'timeline_date_concepts',
  {
    date_id: integer('date_id')
      .notNull()
      .references(() => conceptDatesTable.id, { onDelete: 'cascade' }),
    concept_id: integer('concept_id')
      .notNull()
      .references(() => conceptsTable.id, { onDelete: 'cascade' }),
    position: integer('position').notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('timeline_date_concepts_concept_idx').on(table.concept_id, table.date_id),
    primaryKey({ columns: [table.date_id, table.concept_id] }),
  ],
)

export const timelineDateSegmentsTable = sqliteTable(
  'timeline_date_segments',
  {
    date_id: integer('date_id')
      .notNull()
      .references(() => conceptDatesTable.id, { onDelete: 'cascade' }),
    segment_id: integer('segment_id')
      .notNull()
      .references(() => segmentsTable.id, { onDelete: 'cascade' }),
    position: integer('position').notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('timeline_date_segments_segment_idx').on(table.segment_id, table.date_id),
    primaryKey({ columns: [table.date_id, table.segment_id] }),
  ],
)
