/*
 * Defines the tables from which a project's own calendar is put together, from eras and months
 * down to moons and single named days. They are all work tables, so a column is the writer's work
 * unless it is wrapped in `settings`, as the display formats are. Rows carry a `project_id`,
 * except leap days, which belong to a month and are deleted with it. Most links between calendar
 * parts are plain numbers, which SQLite does not follow.
 */
import { sql } from 'drizzle-orm'
import { integer, real, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, updatedAt } from '../columns'
import { settings, workTable } from '../ownership'
import { projectId } from './project'

/**
 * Only the name has to be given by the caller. Start and end may stay null, so readers must cope
 * with an era that is open on either side.
 */
export const erasTable = workTable('eras', {
  id: rowId(),
  uuid: syncIdentity(),
  name: text().notNull(),
  abbreviation: text(),
  full_name: text(),
  description: text(),
  is_backward: integer().default(0),
  starts_at_year: integer(),
  start_date_year: integer(),
  start_date_month: integer(),
  start_date_day: integer(),
  end_year: integer(),
  color: text(),
  position: integer(),
  project_id: projectId(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * `seasonsTable` is declared further down, so its reference has to stay inside an arrow function:
 * read at once, it would throw. Deleting a season leaves its months with a null `season_id`, which
 * `workTable` indexes as `months_season_idx`. Numbers are unique within a project and SQLite
 * checks that row by row, so swapping months 3 and 4 needs a spare number in between.
 */
export const monthsTable = workTable(
  'months',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text().notNull(),
    abbreviation: text(),
    number: integer().notNull(),
    days_in_month: integer(),
    days_in_leap_month: integer(),
    position: integer(),
    season_id: integer().references(() => seasonsTable.id, { onDelete: 'set null' }),
    description: text(),
    color: text(),
    project_id: projectId(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('months_project_number_unique').on(table.project_id, table.number)],
)

/**
 * At most one row per project, by the unique `project_id`. Changing `hours_per_day` is an edit for
 * `editTimeAfter`, while changing `date_format` or another member of `settings` keeps the edit
 * time. `days_per_month` is a real number, so an average such as 30.5 fits.
 */
export const timeSystemSettingsTable = workTable('time_system_settings', {
  id: rowId(),
  project_id: projectId().unique(),
  hours_per_day: integer().default(24),
  minutes_per_hour: integer().default(60),
  seconds_per_minute: integer().default(60),
  days_per_week: integer().default(7),
  days_per_month: real(),
  months_per_year: integer().default(12),
  weeks_per_year: integer(),
  epoch_weekday: integer(),
  epoch_year: integer().default(1),
  weekdays_reset_each_month: integer().default(0),
  eras_start_on_zero_year: integer().default(0),
  eras_continue_years: integer().default(0),
  year_zero_exists: integer().default(0),
  negative_years_allowed: integer().default(1),
  ...settings({
    date_format: text().default('DMY'),
    date_separator: text().default('/'),
    month_display: text({ enum: ['number', 'name', 'abbreviation'] }).default('number'),
    day_display: text({ enum: ['number', 'ordinal'] }).default('number'),
    year_display: text({ enum: ['full', 'short'] }).default('full'),
    era_display: text({ enum: ['prefix', 'suffix', 'none'] }).default('suffix'),
    show_weekday: integer().default(0),
    use_leading_zeros: integer().default(1),
    long_date_format: text(),
    time_format: text({ enum: ['24h', '12h'] }).default('24h'),
    time_separator: text().default(':'),
    show_seconds: integer().default(0),
  }),
  earliest_date_year: integer(),
  earliest_date_month: integer(),
  earliest_date_day: integer(),
  latest_date_year: integer(),
  latest_date_month: integer(),
  latest_date_day: integer(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * The bounds are a month and a day without a year, and the table does not order them: a season
 * from month 12 to month 2 can be stored. They are not references, so renumbering the months
 * leaves them as they are.
 */
export const seasonsTable = workTable('seasons', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  color: text(),
  icon: text(),
  start_month: integer(),
  start_day: integer(),
  end_month: integer(),
  end_day: integer(),
  position: integer().notNull(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * The offset is kept as two whole numbers, such as 5 and 30. `position` has no default, so an
 * insert must supply it.
 */
export const timeZonesTable = workTable('time_zones', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  abbreviation: text(),
  offset_hours: integer().default(0),
  offset_minutes: integer().default(0),
  description: text(),
  is_primary: integer().default(0),
  position: integer().notNull(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

export const calendarEpochsTable = workTable('calendar_epochs', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  abbreviation: text(),
  description: text(),
  year_offset: integer().default(0),
  is_primary: integer().default(0),
  is_backward: integer().default(0),
  position: integer().notNull(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * One entry of the `rules` column. The type binds the compiler only: stored JSON is parsed on
 * reading, but not checked against this shape.
 */
export type LeapDayRule = {
  readonly cycle: number
  readonly action: 'add' | 'skip'
}

/**
 * With these rules 2024 gets the day, as only 4 divides it; 1900 does not, as 100 is the longest
 * cycle that divides it; 2000 does, by 400. The inner quotes make this an SQL string, which SQLite
 * itself fills in when `rules` is left out, so it must remain valid JSON.
 */
const gregorianRules = sql`'[{"cycle": 4, "action": "add"}, {"cycle": 100, "action": "skip"}, {"cycle": 400, "action": "add"}]'`

/** Of the rules whose cycle divides the year, the one with the longest cycle decides. */
export const monthLeapDaysTable = workTable('month_leap_days', {
  id: rowId(),
  uuid: syncIdentity(),
  month_id: integer()
    .notNull()
    .references(() => monthsTable.id, { onDelete: 'cascade' }),
  name: text().notNull().default('Leap Day'),
  position: integer().default(0),
  rules: text({ mode: 'json' }).$type<LeapDayRule[]>().default(gregorianRules),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * `position_after_month` is a bare number that may be null, so deleting a month does not remove
 * the days placed after it.
 */
export const intercalaryDaysTable = workTable('intercalary_days', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  position_after_month: integer(),
  position_in_sequence: integer().default(1),
  is_leap_day: integer().default(0),
  day_of_week: integer(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * Unlike months, weekdays have no unique index on `number`, so they can be renumbered one at a
 * time in any order.
 */
export const weekdaysTable = workTable('weekdays', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  abbreviation: text(),
  number: integer().notNull(),
  position: integer().notNull(),
  description: text(),
  is_rest_day: integer().default(0),
  color: text(),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * `recurrence_type` is limited by the TypeScript type, not by a check in SQLite. The date columns
 * are nullable whatever its value, so the table accepts a 'one-time' day without a year. `moon_id`
 * and `weekday_id` are not declared as references: deleting a moon or weekday does not clear them.
 */
export const daysTable = workTable('days', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  number: integer().notNull(),
  position: integer().notNull(),
  month: integer(),
  day: integer(),
  description: text(),
  category: text(),
  recurrence_type: text({ enum: ['annual', 'monthly', 'one-time'] }).default('annual'),
  lunar_phase: text(),
  moon_id: integer(),
  weekday_occurrence: integer(),
  weekday_id: integer(),
  year: integer(),
  color: text(),
  icon: text(),
  is_public_holiday: integer().default(0),
  is_religious: integer().default(0),
  duration_days: integer().default(1),
  created_at: createdAt(),
  updated_at: updatedAt(),
})

/**
 * The cycle is required and may have a fraction, such as 29.5 days. `phase_names` is null until
 * names are given, not an empty list.
 */
export const moonsTable = workTable('moons', {
  id: rowId(),
  uuid: syncIdentity(),
  project_id: projectId(),
  name: text().notNull(),
  description: text(),
  cycle_length_days: real().notNull(),
  phase_offset: real().default(0),
  color: text(),
  position: integer(),
  phase_names: text({ mode: 'json' }).$type<string[]>(),
  is_visible: integer().default(1),
  created_at: createdAt(),
  updated_at: updatedAt(),
})
