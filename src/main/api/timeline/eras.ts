/*
 * Adds to the shared row helpers what eras need: default start years, the checks on years, and the
 * clearing of references before an era goes. Creating checks first and then inserts; updating
 * writes first and then checks the merged row, so it relies on the surrounding transaction to undo
 * the write when a check throws.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import type { Era } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { erasTable } from '@shared/db/schemas/calendar'
import { attributesTable, linkedDatesTable } from '@shared/db/schemas/concept'
import { inArray } from 'drizzle-orm'
import { getErasByProject, getTimeSystemSettings } from './calendar-reads'
import { createRow, deleteRow, findRow, reorderRows, updateRow } from './calendar-rows'
import { anchorYearsOf, type EraYears, validateEraYears } from './era-checks'

export const createEra = (era: NewRow<Era>): Era =>
  inTransaction(transaction => {
    const others = getErasByProject(era.projectId, transaction)
    const isBackward = era.isBackward === true
    // With neither year given, forward eras anchored at 1 and 500 lead to 501. With only a start
    // date year of 300, both years become 300.
    const startsAtYear =
      era.startsAtYear ?? era.startDateYear ?? getDefaultEraAnchorYear(others, isBackward)
    const startDateYear = era.startDateYear ?? startsAtYear
    validateEraYears(
      {
        isBackward,
        starts_at_year: startsAtYear,
        start_date_year: startDateYear,
        end_year: era.endYear ?? null,
      },
      others,
      getTimeSystemSettings(era.projectId, transaction),
    )
    return createRow(erasTable, { ...era, isBackward, startsAtYear, startDateYear })
  })

/** Null clears a year. */
export const updateEra = (changes: RowChanges<Era>): Era =>
  inTransaction(transaction => {
    // Undefined means not sent; null or a blank string clears the color.
    const color = changes.color === undefined ? undefined : changes.color?.trim() || null
    // Has to come before updateRow: the old years decide which of the new ones are checked.
    const stored = findRow(erasTable, changes.id, transaction)
    const era = updateRow(erasTable, { ...changes, color })
    if (!stored || !era) throw new Error(`Era ${changes.id} not found.`)
    // The era is left out of the others, or its own anchor would count as taken.
    validateEraYears(
      yearsOf(era),
      getErasByProject(era.project_id, transaction).filter(other => other.id !== era.id),
      getTimeSystemSettings(era.project_id, transaction),
      yearsOf(stored),
    )
    return era
  })

const yearsOf = (era: Era): EraYears => ({ ...era, isBackward: era.is_backward === 1 })

export const deleteEra = (id: number) =>
  inTransaction(transaction => {
    clearEraReferences(transaction, [id])
    deleteRow(erasTable, id)
  })

export const reorderEras = (projectId: number, ids: readonly number[]) =>
  reorderRows(erasTable, projectId, ids)

/** Dates keep their absolute years, also those in the trash. */
export function clearEraReferences(transaction: Transaction, eraIds: readonly number[]): void {
  if (eraIds.length === 0) return
  for (const table of [attributesTable, linkedDatesTable]) {
    for (const column of ['start_era_id', 'end_era_id'] as const) {
      transaction
        .update(table)
        .set({ [column]: null })
        .where(inArray(table[column], eraIds))
        .run()
    }
  }
}

/** Just beyond the eras of the same direction, further from the epoch. */
function getDefaultEraAnchorYear(eras: readonly Era[], isBackward: boolean): number {
  // The 0 covers an empty list: the first forward era gets 1, the first backward one -1. Backward
  // eras at -1 and -300 lead to -301.
  const anchors = anchorYearsOf(eras, isBackward)
  return isBackward ? Math.min(0, ...anchors) - 1 : Math.max(0, ...anchors) + 1
}
