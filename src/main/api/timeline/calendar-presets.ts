/*
 * Fills a project's calendar from a preset or clears it, each in one transaction. Where old data
 * goes, its months are read before the deletion and handed to moveDates together with the months
 * that follow, so that dates can be moved from one calendar to the other. The inserts go through
 * insertFields, which neither adds a position nor touches the calendar; missing positions of
 * weekdays and seasons are therefore filled in here.
 */
import { inTransaction, type Transaction } from '@main/db/database'
import { datableCalendar } from '@shared/calendar/datable-calendar'
import {
  erasTable,
  intercalaryDaysTable,
  monthLeapDaysTable,
  monthsTable,
  moonsTable,
  seasonsTable,
  weekdaysTable,
} from '@shared/db/schemas/calendar'
import { eq } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { getErasByProject, getMonthsByProject, getTimeSystemSettings } from './calendar-reads'
import { insertFields } from './calendar-rows'
import { clearEraReferences } from './eras'
import { moveDates } from './move-dates'
import { calendarFor } from './project-calendar'
import { createTimeSystemSettings, updateTimeSystemSettings } from './time-system-settings'
import { touchCalendar } from './touch-calendar'

type Entry = Readonly<Record<string, unknown>>

/** Entries hold request fields; the route's schema says which. */
type CheckedPreset = Readonly<
  Record<'months' | 'weekdays' | 'eras' | 'moons' | 'seasons' | 'intercalaryDays', readonly Entry[]>
> & {
  readonly projectId: number
  readonly clearExisting?: boolean
  readonly settings: Entry
  /**
   * monthIndex counts from 0 in the preset's own list of months, which have no ids until they are
   * inserted.
   */
  readonly monthLeapDays?: readonly (Entry & { readonly monthIndex: number })[]
}

/** What lies in a month stays in the month of that place: without months of its own, a calendar has equal ones. */
export const clearCalendarData = (projectId: number): void =>
  inTransaction(transaction => {
    const months = getMonthsByProject(projectId, transaction)
    deleteCalendar(transaction, projectId)
    // the days stay for the longer months of another calendar
    const places = readMonths(transaction, projectId).map(each => ({
      ...each,
      days_in_month: null,
    }))
    moveDates(transaction, projectId, months, places)
  })

const readMonths = (transaction: Transaction, projectId: number) =>
  datableCalendar(calendarFor(projectId, transaction)).months

/** Custom days and the settings stay. */
function deleteCalendar(transaction: Transaction, projectId: number) {
  // The ids must be read while the eras still exist; attributes and linked dates let go of them
  // before the rows are deleted.
  const eraIds = getErasByProject(projectId, transaction).map(era => era.id)
  clearEraReferences(transaction, eraIds)
  const tables = [
    intercalaryDaysTable,
    seasonsTable,
    moonsTable,
    erasTable,
    weekdaysTable,
    monthsTable,
  ]
  for (const table of tables) transaction.delete(table).where(eq(table.project_id, projectId)).run()
  touchCalendar(projectId, transaction)
}

/** All or nothing. The era rules do not apply to a preset's eras. */
export const applyCalendarPreset = (preset: CheckedPreset): void =>
  inTransaction(transaction => {
    const { projectId } = preset
    // projectId comes last, so an entry cannot put its row into another project. The rows come
    // back in the order of the entries.
    const insertAll = <Table extends SQLiteTable>(table: Table, entries: readonly Entry[]) =>
      entries.map(entry => insertFields(transaction, table, { ...entry, projectId }))

    // Has to precede deleteCalendar; afterwards the old months can no longer be read.
    const oldMonths = preset.clearExisting ? readMonths(transaction, projectId) : []
    if (preset.clearExisting) deleteCalendar(transaction, projectId)
    storeSettings(transaction, preset)
    const months = insertAll(monthsTable, preset.months)
    moveDates(transaction, projectId, oldMonths, getMonthsByProject(projectId, transaction))
    for (const { monthIndex, ...leapDay } of preset.monthLeapDays ?? []) {
      // With twelve months, monthIndex 0 finds the first inserted row and 12 finds none, so that
      // leap day is skipped. getMonthsByProject would not do here: it sorts by position, which
      // need not be the preset's order.
      const monthId = months[monthIndex]?.id
      if (monthId) insertFields(transaction, monthLeapDaysTable, { ...leapDay, monthId })
    }
    insertAll(weekdaysTable, withPositions(preset.weekdays))
    insertAll(erasTable, preset.eras)
    insertAll(moonsTable, preset.moons)
    insertAll(seasonsTable, withPositions(preset.seasons))
    insertAll(intercalaryDaysTable, preset.intercalaryDays)
  })

/** A setting that is absent or null keeps its stored value. */
function storeSettings(transaction: Transaction, { projectId, settings }: CheckedPreset) {
  // Only null is dropped; false and 0 are values and get stored.
  const given = Object.fromEntries(Object.entries(settings).filter(([, value]) => value !== null))
  if (getTimeSystemSettings(projectId, transaction))
    updateTimeSystemSettings({ ...given, projectId })
  else createTimeSystemSettings({ ...given, projectId })
}

/**
 * Three entries without positions get 0, 1 and 2; a given position stays, even 0.
 */
const withPositions = (entries: readonly Entry[]) =>
  entries.map((entry, index) => ({ ...entry, position: entry.position ?? index }))
