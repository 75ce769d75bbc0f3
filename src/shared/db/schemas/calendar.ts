import { integer, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { createdAt, rowId, syncIdentity, updatedAt } from '../columns'
import { projectsTable } from './project'

export const erasTable = sqliteTable(
  'eras',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text('name').notNull(),
    abbreviation: text('abbreviation'),
    full_name: text('full_name'),
    description: text('description'),
    is_backward: integer('is_backward').default(0),
    starts_at_year: integer('starts_at_year'),
    start_date_year: integer('start_date_year'),
    start_date_month: integer('start_date_month'),
    start_date_day: integer('start_date_day'),
    end_year: integer('end_year'),
    color: text('color'),
    position: integer('position'),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('eras_uuid_unique').on(table.uuid)],
)

export const monthsTable = sqliteTable(
  'months',
  {
    id: rowId(),
    uuid: syncIdentity(),
    name: text('name').notNull(),
    abbreviation: text('abbreviation'),
    number: integer('number').notNull(),
    days_in_month: integer('days_in_month'),
    days_in_leap_month: integer('days_in_leap_month'),
    position: integer('position'),
    season_id: integer('season_id').references(() => seasonsTable.id, { onDelete: 'set null' }),
    description: text('description'),
    color: text('color'),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [
    uniqueIndex('months_project_number_unique').on(table.project_id, table.number),
    uniqueIndex('months_uuid_unique').on(table.uuid),
  ],
)

export const timeSystemSettingsTable = sqliteTable(
  'time_system_settings',
  {
    id: rowId(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    hours_per_day: integer('hours_per_day').default(24),
    minutes_per_hour: integer('minutes_per_hour').default(60),
    seconds_per_minute: integer('seconds_per_minute').default(60),
    days_per_week: integer('days_per_week').default(7),
    days_per_month: real('days_per_month'),
    months_per_year: integer('months_per_year').default(12),
    weeks_per_year: integer('weeks_per_year'),
    epoch_weekday: integer('epoch_weekday'),
    epoch_year: integer('epoch_year').default(1),
    weekdays_reset_each_month: integer('weekdays_reset_each_month').default(0),
    eras_start_on_zero_year: integer('eras_start_on_zero_year').default(0),
    eras_continue_years: integer('eras_continue_years').default(0),
    year_zero_exists: integer('year_zero_exists').default(0),
    negative_years_allowed: integer('negative_years_allowed').default(1),
    date_format: text('date_format').default('DMY'),
    date_separator: text('date_separator').default('/'),
    month_display: text('month_display', { enum: ['number', 'name', 'abbreviation'] }).default(
      'number',
    ),
    day_display: text('day_display', { enum: ['number', 'ordinal'] }).default('number'),
    year_display: text('year_display', { enum: ['full', 'short'] }).default('full'),
    era_display: text('era_display', { enum: ['prefix', 'suffix', 'none'] }).default('suffix'),
    show_weekday: integer('show_weekday').default(0),
    use_leading_zeros: integer('use_leading_zeros').default(1),
    long_date_format: text('long_date_format'),
    time_format: text('time_format', { enum: ['24h', '12h'] }).default('24h'),
    time_separator: text('time_separator').default(':'),
    show_seconds: integer('show_seconds').default(0),
    earliest_date_year: integer('earliest_date_year'),
    earliest_date_month: integer('earliest_date_month'),
    earliest_date_day: integer('earliest_date_day'),
    latest_date_year: integer('latest_date_year'),
    latest_date_month: integer('latest_date_month'),
    latest_date_day: integer('latest_date_day'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('time_system_settings_project_id_unique').on(table.project_id)],
)

export const seasonsTable = sqliteTable(
  'seasons',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    description: text('description'),
    color: text('color'),
    icon: text('icon'),
    start_month: integer('start_month'),
    start_day: integer('start_day'),
    end_month: integer('end_month'),
    end_day: integer('end_day'),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('seasons_uuid_unique').on(table.uuid)],
)

export const timeZonesTable = sqliteTable(
  'time_zones',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    abbreviation: text('abbreviation'),
    offset_hours: integer('offset_hours').default(0),
    offset_minutes: integer('offset_minutes').default(0),
    description: text('description'),
    is_primary: integer('is_primary').default(0),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('time_zones_uuid_unique').on(table.uuid)],
)

export const calendarEpochsTable = sqliteTable(
  'calendar_epochs',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    abbreviation: text('abbreviation'),
    description: text('description'),
    year_offset: integer('year_offset').default(0),
    is_primary: integer('is_primary').default(0),
    is_backward: integer('is_backward').default(0),
    position: integer('position').notNull(),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('calendar_epochs_uuid_unique').on(table.uuid)],
)

export const monthLeapDaysTable = sqliteTable(
  'month_leap_days',
  {
    id: rowId(),
    uuid: syncIdentity(),
    month_id: integer('month_id')
      .notNull()
      .references(() => monthsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull().default('Leap Day'),
    position: integer('position').default(0),
    rules: text('rules', { mode: 'json' }).default([
      { cycle: 4, action: 'add' },
      { cycle: 100, action: 'skip' },
      { cycle: 400, action: 'add' },
    ]),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('month_leap_days_uuid_unique').on(table.uuid)],
)

export const intercalaryDaysTable = sqliteTable(
  'intercalary_days',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    description: text('description'),
    position_after_month: integer('position_after_month'),
    position_in_sequence: integer('position_in_sequence').default(1),
    is_leap_day: integer('is_leap_day').default(0),
    day_of_week: integer('day_of_week'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('intercalary_days_uuid_unique').on(table.uuid)],
)

export const weekdaysTable = sqliteTable(
  'weekdays',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    abbreviation: text('abbreviation'),
    number: integer('number').notNull(),
    position: integer('position').notNull(),
    description: text('description'),
    is_rest_day: integer('is_rest_day').default(0),
    color: text('color'),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('weekdays_uuid_unique').on(table.uuid)],
)

export const daysTable = sqliteTable(
  'days',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    number: integer('number').notNull(),
    position: integer('position').notNull(),
    month: integer('month'),
    day: integer('day'),
    description: text('description'),
    category: text('category'),
    recurrence_type: text('recurrence_type', { enum: ['annual', 'monthly', 'one-time'] }).default(
      'annual',
    ),
    lunar_phase: text('lunar_phase'),
    moon_id: integer('moon_id'),
    weekday_occurrence: integer('weekday_occurrence'),
    weekday_id: integer('weekday_id'),
    year: integer('year'),
    color: text('color'),
    icon: text('icon'),
    is_public_holiday: integer('is_public_holiday').default(0),
    is_religious: integer('is_religious').default(0),
    duration_days: integer('duration_days').default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('days_uuid_unique').on(table.uuid)],
)

export const moonsTable = sqliteTable(
  'moons',
  {
    id: rowId(),
    uuid: syncIdentity(),
    project_id: integer('project_id')
      .notNull()
      .references(() => projectsTable.id, { onDelete: 'cascade' }),
    name: text('name').notNull(),
    description: text('description'),
    cycle_length_days: real('cycle_length_days').notNull(),
    phase_offset: real('phase_offset').default(0),
    color: text('color'),
    position: integer('position'),
    phase_names: text('phase_names', { mode: 'json' }),
    is_visible: integer('is_visible').default(1),
    created_at: createdAt(),
    updated_at: updatedAt(),
  },
  table => [uniqueIndex('moons_uuid_unique').on(table.uuid)],
)
