/*
 * Keeps the dated events of the older timeline, those that could not be carried over, and the
 * rules for dates that depend on other dates. Rows in `legacyOrphanDatesTable` have plain ids
 * without foreign keys, so they outlast the project or concept they name. An event in
 * `conceptDatesTable` needs a project or a concept as owner and may have both. A relative date
 * carries its sign in `direction`, so its spans must be positive: two weeks before is 'before'
 * with `weeks` 2, while 0, -2 or a row with no span is refused. An attribute on which another date
 * rests cannot be deleted while that rule exists.
 */
import { sql } from 'drizzle-orm'
import { check, index, integer, primaryKey, text } from 'drizzle-orm/sqlite-core'
import { createdAt, now, rowId, syncIdentity, timestamp, updatedAt } from '../columns'
import { workTable } from '../ownership'
import { attributesTable, conceptId, conceptsTable } from './concept'
import { projectsTable } from './project'
import { segmentId } from './segment'

/** Events of the older timeline that could not become attributes, and why. */
export const legacyOrphanDatesTable = workTable(
  'legacy_orphan_dates',
  {
    id: rowId(),
    source_date_id: integer().notNull(),
    project_id: integer(),
    concept_id: integer(),
    label: text().notNull(),
    start_year: integer(),
    start_month: integer(),
    start_day: integer(),
    duration_days: integer(),
    era_id: integer(),
    description: text(),
    color: text(),
    position: integer(),
    deleted_at: integer(),
    reason: text({
      enum: ['soft-deleted', 'orphan', 'cross-project', 'unreadable-owner-content'],
    }).notNull(),
    archived_at: timestamp().notNull().default(now),
  },
  table => [index('legacy_orphan_dates_source_idx').on(table.source_date_id)],
)

/** The events of the older timeline; dates are attributes now. */
export const conceptDatesTable = workTable(
  'concept_dates',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer().references(() => projectsTable.id, { onDelete: 'cascade' }),
    concept_id: integer().references(() => conceptsTable.id, { onDelete: 'cascade' }),
    label: text().notNull(),
    start_year: integer(),
    start_month: integer(),
    start_day: integer(),
    duration_days: integer(),
    era_id: integer(),
    description: text(),
    color: text(),
    position: integer(),
    created_at: createdAt(),
    updated_at: updatedAt(),
    deleted_at: timestamp(),
  },
  table => [
    index('concept_dates_project_year_idx').on(table.project_id, table.start_year),
    index('concept_dates_concept_year_idx').on(table.concept_id, table.start_year),
    index('concept_dates_deleted_at_idx').on(table.deleted_at),
    check('concept_dates_owner_check', sql`project_id IS NOT NULL OR concept_id IS NOT NULL`),
  ],
)

/** A date attribute that lies a fixed span before or after another one. */
export const relativeDateAttributesTable = workTable(
  'relative_date_attributes',
  {
    attribute_id: integer()
      .primaryKey()
      .references(() => attributesTable.id, { onDelete: 'cascade' }),
    source_attribute_id: integer()
      .notNull()
      .references(() => attributesTable.id, { onDelete: 'restrict' }),
    source_endpoint: text({ enum: ['start', 'end'] }).notNull(),
    direction: text({ enum: ['before', 'after'] }).notNull(),
    years: integer(),
    months: integer(),
    weeks: integer(),
    days: integer(),
  },
  () => [
    check(
      'relative_date_attributes_valid',
      sql`source_endpoint IN ('start', 'end') AND direction IN ('before', 'after') AND (years IS NULL OR years > 0) AND (months IS NULL OR months > 0) AND (weeks IS NULL OR weeks > 0) AND (days IS NULL OR days > 0) AND (years IS NOT NULL OR months IS NOT NULL OR weeks IS NOT NULL OR days IS NOT NULL)`,
    ),
  ],
)

/**
 * Used by both link tables below, so that deleting an event removes its links to concepts and
 * segments. Setting the event's `deleted_at` leaves those links in place, which lets a restored
 * event still have them.
 */
const dateId = () =>
  integer()
    .notNull()
    .references(() => conceptDatesTable.id, { onDelete: 'cascade' })

/**
 * These links are separate from the event's own `concept_id`, which names an owner. The pair is
 * the primary key, so event 5 can be linked to concept 8 once. Since that key starts with the
 * event, it serves the way from event to concepts; the extra index starts with the concept and
 * serves the way back.
 */
export const timelineDateConceptsTable = workTable(
  'timeline_date_concepts',
  {
    date_id: dateId(),
    concept_id: conceptId(),
    position: integer().notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('timeline_date_concepts_concept_idx').on(table.concept_id, table.date_id),
    primaryKey({ columns: [table.date_id, table.concept_id] }),
  ],
)

/**
 * Mirrors the concept links for segments. Removing the segment or the event removes the link and
 * leaves the other side alone. There is no id of its own, so an update must name both `date_id`
 * and `segment_id`. Positions may tie, as they default to 0 and are not unique.
 */
export const timelineDateSegmentsTable = workTable(
  'timeline_date_segments',
  {
    date_id: dateId(),
    segment_id: segmentId(),
    position: integer().notNull().default(0),
    created_at: createdAt(),
  },
  table => [
    index('timeline_date_segments_segment_idx').on(table.segment_id, table.date_id),
    primaryKey({ columns: [table.date_id, table.segment_id] }),
  ],
)
