import { inTransaction } from '@main/db/database'
import { MAX_DAYS_IN_MONTH, type Month } from '@shared/calendar/calendar'
import type { Fields, NewRow, RowChanges } from '@shared/calendar/request-fields'
import { daysTable, intercalaryDaysTable, monthsTable } from '@shared/db/schemas/calendar'
import { and, eq, ne } from 'drizzle-orm'
import { getMonthsByProject } from './calendar-reads'
import { createRow, deleteRow, findRow, nextValue, reorderRows, updateRow } from './calendar-rows'
import { moveDates } from './move-dates'

/** Stored dates name a month by its number, so the number is assigned once and never changes. */
export const createMonth = (month: Omit<NewRow<Month>, 'number'>): Month =>
  inTransaction(transaction => {
    const inProject = eq(monthsTable.project_id, month.projectId)
    const number = nextValue(monthsTable.number, inProject, transaction)
    const created = createRow(monthsTable, { ...month, ...cappedLengths(month), number })
    // custom days of an emptied calendar wait for the month of their place
    transaction
      .update(daysTable)
      .set({ month: created.id })
      .where(and(eq(daysTable.project_id, month.projectId), eq(daysTable.month, -number)))
      .run()
    return created
  })

export const updateMonth = (changes: Omit<RowChanges<Month>, 'number'>): Month | undefined =>
  inTransaction(transaction => {
    const stored = findRow(monthsTable, changes.id, transaction)
    if (!stored) return undefined
    const abbreviation = resolveAbbreviation(changes, stored)
    return updateRow(monthsTable, { ...changes, ...cappedLengths(changes), abbreviation })
  })

/** Stored dates mean a month that comes back by its number. One made since, which took it, gets the next. */
export const freeMonthNumber = (month: Pick<Month, 'id' | 'project_id' | 'number'>): void =>
  inTransaction(transaction => {
    const inProject = eq(monthsTable.project_id, month.project_id)
    const number = nextValue(monthsTable.number, inProject, transaction)
    const position = nextValue(monthsTable.position, inProject, transaction)
    transaction
      .update(monthsTable)
      .set({ number, position })
      .where(and(inProject, eq(monthsTable.number, month.number), ne(monthsTable.id, month.id)))
      .run()
  })

export const deleteMonth = (id: number): void =>
  inTransaction(transaction => {
    const month = findRow(monthsTable, id, transaction)
    if (!month) return
    const months = getMonthsByProject(month.project_id, transaction)
    const place = months.findIndex(each => each.id === id)
    const [before, after] = [months[place - 1], months[place + 1]]
    const next = after ?? before
    if (next) moveDates(transaction, month.project_id, [month], [next])
    const { project_id, position_after_month } = intercalaryDaysTable
    transaction
      .update(intercalaryDaysTable)
      .set({ position_after_month: before?.number ?? null })
      .where(and(eq(project_id, month.project_id), eq(position_after_month, month.number)))
      .run()
    deleteRow(monthsTable, id)
  })

export function reorderMonths(projectId: number, ids: readonly number[]): Month[] {
  reorderRows(monthsTable, projectId, ids)
  return getMonthsByProject(projectId)
}

/** A rename clears the abbreviation of the old name unless it brings a new one. */
function resolveAbbreviation({ name, abbreviation }: Fields<Month>, stored: Month) {
  if (abbreviation !== undefined) return abbreviation?.trim() || null
  return name !== undefined && name !== stored.name ? null : undefined
}

const cappedLengths = ({ daysInMonth, daysInLeapMonth }: Fields<Month>) => ({
  daysInMonth: daysInMonth && Math.min(daysInMonth, MAX_DAYS_IN_MONTH),
  daysInLeapMonth: daysInLeapMonth && Math.min(daysInLeapMonth, MAX_DAYS_IN_MONTH),
})
