import { inTransaction } from '@main/db/database'
import type { Weekday } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { timeSystemSettingsTable, weekdaysTable } from '@shared/db/schemas/calendar'
import { eq } from 'drizzle-orm'
import { getWeekdaysByProject } from './calendar-reads'
import { createRow, deleteRow, reorderRows, type Touch, updateRow } from './calendar-rows'
import { touchCalendar } from './touch-calendar'

/** The epoch weekday is stored by number, so a number that is taken is replaced by a free one. */
export const createWeekday = (weekday: NewRow<Weekday> & { readonly number: number }): Weekday =>
  inTransaction(transaction => {
    const taken = getWeekdaysByProject(weekday.projectId, transaction).map(day => day.number)
    const number = taken.includes(weekday.number) ? Math.max(...taken) + 1 : weekday.number
    return createRow(weekdaysTable, { ...weekday, number }, storeWeekLength)
  })

export const updateWeekday = (changes: RowChanges<Weekday>) => updateRow(weekdaysTable, changes)

export const deleteWeekday = (id: number) => deleteRow(weekdaysTable, id, storeWeekLength)

export const reorderWeekdays = (projectId: number, ids: readonly number[]) =>
  reorderRows(weekdaysTable, projectId, ids)

/** Relative dates count their weeks by `days_per_week`. */
const storeWeekLength: Touch = (projectId, transaction) => {
  transaction
    .update(timeSystemSettingsTable)
    .set({ days_per_week: getWeekdaysByProject(projectId, transaction).length || 7 })
    .where(eq(timeSystemSettingsTable.project_id, projectId))
    .run()
  touchCalendar(projectId, transaction)
}
