import { inTransaction } from '@main/db/database'
import type { IntercalaryDay } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { intercalaryDaysTable as table } from '@shared/db/schemas/calendar'
import { and, eq } from 'drizzle-orm'
import { deleteRow, insertFields, nextValue, updateRow } from './calendar-rows'
import { touchCalendar } from './touch-calendar'

/** Without a sequence the day goes last at its place; before the first month, last of all. */
export const createIntercalaryDay = (day: NewRow<IntercalaryDay>): IntercalaryDay =>
  inTransaction(transaction => {
    const place = day.positionAfterMonth ?? null
    const peers = and(
      eq(table.project_id, day.projectId),
      place === null ? undefined : eq(table.position_after_month, place),
    )
    const positionInSequence =
      day.positionInSequence ?? nextValue(table.position_in_sequence, peers, transaction)
    const row = insertFields(transaction, table, { ...day, positionInSequence })
    touchCalendar(day.projectId, transaction)
    return row
  })

export const updateIntercalaryDay = (changes: RowChanges<IntercalaryDay>) =>
  updateRow(table, changes)

export const deleteIntercalaryDay = (id: number) => deleteRow(table, id)
