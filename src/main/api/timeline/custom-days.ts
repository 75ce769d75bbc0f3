/*
 * Binds the shared row helpers to the table of custom days, so positions, transactions and the
 * touch after a change follow their rules.
 */
import type { CustomDay } from '@shared/calendar/calendar'
import type { NewRow, RowChanges } from '@shared/calendar/request-fields'
import { daysTable } from '@shared/db/schemas/calendar'
import { createRow, deleteRow, reorderRows, updateRow } from './calendar-rows'

/**
 * The type demands a number; without a position the day goes last.
 */
export const createDay = (day: NewRow<CustomDay> & { readonly number: number }) =>
  createRow(daysTable, day)

export const updateDay = (changes: RowChanges<CustomDay>) => updateRow(daysTable, changes)

export const deleteDay = (id: number) => deleteRow(daysTable, id)

export const reorderDays = (projectId: number, ids: readonly number[]) =>
  reorderRows(daysTable, projectId, ids)
