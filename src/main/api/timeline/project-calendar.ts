import { type DatabaseReader, getDb } from '@main/db/database'
import { type Calendar, createCalendar } from '@shared/calendar/calendar'
import {
  getErasByProject,
  getIntercalaryDaysByProject,
  getMonthLeapDaysByProject,
  getMonthsByProject,
  getTimeSystemSettings,
  getWeekdaysByProject,
} from './calendar-reads'

/** Six queries: read it once per request, not once per date. */
export const calendarFor = (projectId: number, database: DatabaseReader = getDb()): Calendar =>
  createCalendar({
    months: getMonthsByProject(projectId, database),
    weekdays: getWeekdaysByProject(projectId, database),
    eras: getErasByProject(projectId, database),
    monthLeapDays: getMonthLeapDaysByProject(projectId, database),
    intercalaryDays: getIntercalaryDaysByProject(projectId, database),
    settings: getTimeSystemSettings(projectId, database),
  })
