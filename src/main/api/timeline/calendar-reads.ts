/*
 * Reads the calendar tables, mostly for one project at a time. Where a function takes a database,
 * a caller inside a transaction passes that transaction to read through it; otherwise getDb() is
 * called for each read.
 */
import { type DatabaseReader, getDb } from '@main/db/database'
import {
  daysTable,
  erasTable,
  intercalaryDaysTable,
  monthLeapDaysTable,
  monthsTable,
  seasonsTable,
  timeSystemSettingsTable,
  weekdaysTable,
} from '@shared/db/schemas/calendar'
import { eq, getTableColumns } from 'drizzle-orm'
import { listRows } from './calendar-rows'

export const getErasByProject = (projectId: number, database: DatabaseReader = getDb()) =>
  listRows(erasTable, projectId, database)

export const getWeekdaysByProject = (projectId: number, database: DatabaseReader = getDb()) =>
  listRows(weekdaysTable, projectId, database)

export const getDaysByProject = (projectId: number) => listRows(daysTable, projectId, getDb())

export const getSeasonsByProject = (projectId: number) => listRows(seasonsTable, projectId, getDb())

/**
 * The order matters to callers that pair old and new months by place; number decides between
 * months of equal position.
 */
export const getMonthsByProject = (projectId: number, database: DatabaseReader = getDb()) =>
  database
    .select()
    .from(monthsTable)
    .where(eq(monthsTable.project_id, projectId))
    .orderBy(monthsTable.position, monthsTable.number)
    .all()

/**
 * Pairs of month and sequence (2, 1), (1, 2), (1, 1) come out as (1, 1), (1, 2), (2, 1).
 */
export const getIntercalaryDaysByProject = (
  projectId: number,
  database: DatabaseReader = getDb(),
) =>
  database
    .select()
    .from(intercalaryDaysTable)
    .where(eq(intercalaryDaysTable.project_id, projectId))
    .orderBy(intercalaryDaysTable.position_after_month, intercalaryDaysTable.position_in_sequence)
    .all()

/**
 * The project is reached through the month of each leap day. Naming the columns keeps the result
 * to plain leap day rows instead of one object per joined table.
 */
export const getMonthLeapDaysByProject = (projectId: number, database: DatabaseReader = getDb()) =>
  database
    .select(getTableColumns(monthLeapDaysTable))
    .from(monthLeapDaysTable)
    .innerJoin(monthsTable, eq(monthsTable.id, monthLeapDaysTable.month_id))
    .where(eq(monthsTable.project_id, projectId))
    .orderBy(monthLeapDaysTable.id)
    .all()

export const getMonthLeapDaysByMonth = (monthId: number) =>
  getDb().select().from(monthLeapDaysTable).where(eq(monthLeapDaysTable.month_id, monthId)).all()

/**
 * Null instead of undefined when the project has no settings row, the form that validateEraYears
 * takes.
 */
export const getTimeSystemSettings = (projectId: number, database: DatabaseReader = getDb()) =>
  database
    .select()
    .from(timeSystemSettingsTable)
    .where(eq(timeSystemSettingsTable.project_id, projectId))
    .get() ?? null
