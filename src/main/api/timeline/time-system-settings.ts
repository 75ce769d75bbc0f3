import { inTransaction } from '@main/db/database'
import type { TimeSystemSettings } from '@shared/calendar/calendar'
import { type Fields, toColumns } from '@shared/calendar/request-fields'
import { now } from '@shared/db/columns'
import { timeSystemSettingsTable } from '@shared/db/schemas/calendar'
import { eq } from 'drizzle-orm'
import { getTimeSystemSettings, getWeekdaysByProject } from './calendar-reads'
import { insertFields } from './calendar-rows'
import { touchCalendar } from './touch-calendar'

export type SettingsChanges = Fields<TimeSystemSettings> & { readonly projectId: number }

export const createTimeSystemSettings = (settings: SettingsChanges): TimeSystemSettings =>
  inTransaction(transaction => {
    const weekLength = getWeekdaysByProject(settings.projectId, transaction).length || undefined
    const daysPerWeek = settings.daysPerWeek ?? weekLength
    const row = insertFields(transaction, timeSystemSettingsTable, { ...settings, daysPerWeek })
    touchCalendar(settings.projectId, transaction)
    return row
  })

/** Returns null, and stores nothing, for a project without a settings row. */
export const updateTimeSystemSettings = ({ projectId, ...fields }: SettingsChanges) =>
  inTransaction(transaction => {
    transaction
      .update(timeSystemSettingsTable)
      .set({ ...toColumns(fields), updated_at: now })
      .where(eq(timeSystemSettingsTable.project_id, projectId))
      .run()
    touchCalendar(projectId, transaction)
    return getTimeSystemSettings(projectId, transaction)
  })
