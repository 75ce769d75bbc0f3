import { inTransaction, type Transaction } from '@main/db/database'
import type { MonthLeapDay } from '@shared/calendar/calendar'
import type { Fields } from '@shared/calendar/request-fields'
import { now } from '@shared/db/columns'
import { monthLeapDaysTable, monthsTable } from '@shared/db/schemas/calendar'
import { eq } from 'drizzle-orm'
import { findRow, insertFields, updateRow } from './calendar-rows'
import { touchCalendar } from './touch-calendar'

type LeapDayFields = Omit<Fields<MonthLeapDay>, 'monthId'>

/** A preset may have fixed the month's length in leap years, which would swallow the new day. */
export const createMonthLeapDay = (fields: LeapDayFields & { readonly monthId: number }) =>
  write(transaction => {
    const month = findRow(monthsTable, fields.monthId, transaction)
    if (month && month.days_in_leap_month !== null) {
      updateRow(monthsTable, { id: month.id, daysInLeapMonth: null })
    }
    return insertFields(transaction, monthLeapDaysTable, fields)
  })

export const updateMonthLeapDay = ({ id, ...fields }: LeapDayFields & { readonly id: number }) =>
  write((transaction): MonthLeapDay | undefined =>
    transaction
      .update(monthLeapDaysTable)
      .set({ ...fields, updated_at: now })
      .where(eq(monthLeapDaysTable.id, id))
      .returning()
      .get(),
  )

export function deleteMonthLeapDay(id: number): void {
  write(transaction =>
    transaction.delete(monthLeapDaysTable).where(eq(monthLeapDaysTable.id, id)).returning().get(),
  )
}

/** A leap day has no project of its own: the touch goes through its month. */
const write = <Row extends MonthLeapDay | undefined>(work: (transaction: Transaction) => Row) =>
  inTransaction(transaction => {
    const leapDay = work(transaction)
    const month = leapDay && findRow(monthsTable, leapDay.month_id, transaction)
    if (month) touchCalendar(month.project_id, transaction)
    return leapDay
  })
