import type { Transaction } from '@main/db/database'
import { type CustomDay, MAX_DAYS_IN_MONTH, type Month } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { daysTable } from '@shared/db/schemas/calendar'
import { eq, sql } from 'drizzle-orm'
import { createRow, deleteRow, reorderRows, updateRow } from './calendar-rows'

export const createDay = (day: NewRow<CustomDay> & { readonly number: number }) =>
  createRow(daysTable, day)

export const updateDay = (changes: RowChanges<CustomDay>) => updateRow(daysTable, changes)

export const deleteDay = (id: number) => deleteRow(daysTable, id)

/** Custom days name their month by its id. When it goes, they move to the one in its place, or to the last. */
export function moveDays(
  transaction: Transaction,
  monthId: number,
  months: readonly Month[],
  place: number,
): void {
  const month = months[place] ?? months.at(-1)
  if (!month) return
  const day = sql`min(${daysTable.day}, ${month.days_in_month ?? MAX_DAYS_IN_MONTH})`
  transaction
    .update(daysTable)
    .set({ month: month.id, day })
    .where(eq(daysTable.month, monthId))
    .run()
}

export const reorderDays = (projectId: number, ids: readonly number[]) =>
  reorderRows(daysTable, projectId, ids)
