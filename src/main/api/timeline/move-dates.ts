import type { Transaction } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { MAX_DAYS_IN_MONTH, type Month } from '@shared/calendar/calendar'
import { daysTable, seasonsTable } from '@shared/db/schemas/calendar'
import { attributesTable, linkedDatesTable } from '@shared/db/schemas/concept'
import { and, eq, gt, inArray, or, type SQL, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'

/**
 * Moves what lies in these months to those in their places, or to the last: dates, also in the trash, seasons and
 * custom days.
 */
export function moveDates(
  transaction: Transaction,
  projectId: number,
  from: readonly Month[],
  to: readonly Month[],
): void {
  const last = to.at(-1)
  if (!last || from.length === 0) return
  const move = (
    month: SQLiteColumn,
    day: SQLiteColumn,
    isOfProject: SQL | undefined,
    key: 'id' | 'number' = 'number',
  ) => {
    // in one step, or a date would move on with the next month
    const choose = (pick: (month: Month) => number) => {
      const cases = from.map((old, place) => sql`WHEN ${old[key]} THEN ${pick(to[place] ?? last)}`)
      return sql`CASE ${month} ${sql.join(cases, sql` `)} END`
    }
    const length = choose(({ days_in_month }) => days_in_month ?? MAX_DAYS_IN_MONTH)
    const keys = from.map(old => old[key])
    transaction
      .update(month.table)
      .set({ [month.name]: choose(month => month[key]), [day.name]: sql`min(${day}, ${length})` })
      .where(and(isOfProject, inArray(month, keys)))
      .run()
  }
  const ownedBy = (['concept', 'segment'] as const).map(type => {
    const { id, project_id } = ownerTables[type]
    const owners = transaction
      .select({ id })
      .from(ownerTables[type])
      .where(eq(project_id, projectId))
    return and(eq(attributesTable.entity_type, type), inArray(attributesTable.entity_id, owners))
  })
  const places = to.map(({ number }) => number)
  for (const [table, isOfProject] of [
    [attributesTable, or(...ownedBy)],
    [linkedDatesTable, eq(linkedDatesTable.project_id, projectId)],
  ] as const) {
    const { start_year, start_month, start_day, end_year, end_month, end_day } = table
    move(start_month, start_day, isOfProject)
    move(end_month, end_day, isOfProject)
    // a war from the 20th of a month that goes to the 5th of the next would end before it begins
    const isInOneMonth = and(eq(start_year, end_year), eq(start_month, end_month))
    transaction
      .update(table)
      .set({ start_day: end_day })
      .where(and(isOfProject, inArray(start_month, places), isInOneMonth, gt(start_day, end_day)))
      .run()
  }
  const isOfCalendar = eq(seasonsTable.project_id, projectId)
  move(seasonsTable.start_month, seasonsTable.start_day, isOfCalendar)
  move(seasonsTable.end_month, seasonsTable.end_day, isOfCalendar)
  move(daysTable.month, daysTable.day, eq(daysTable.project_id, projectId), 'id')
}
