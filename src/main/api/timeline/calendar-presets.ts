import { inTransaction, type Transaction } from '@main/db/database'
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
import { moveDays } from './custom-days'
import { clearEraReferences } from './eras'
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
  readonly monthLeapDays?: readonly (Entry & { readonly monthIndex: number })[]
}

/** Custom days and the settings stay. */
export const clearCalendarData = (projectId: number): void =>
  inTransaction(transaction => {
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
    for (const table of tables)
      transaction.delete(table).where(eq(table.project_id, projectId)).run()
    touchCalendar(projectId, transaction)
  })

/** All or nothing. The era rules do not apply to a preset's eras. */
export const applyCalendarPreset = (preset: CheckedPreset): void =>
  inTransaction(transaction => {
    const { projectId } = preset
    const insertAll = <Table extends SQLiteTable>(table: Table, entries: readonly Entry[]) =>
      entries.map(entry => insertFields(transaction, table, { ...entry, projectId }))

    const oldMonths = preset.clearExisting ? getMonthsByProject(projectId, transaction) : []
    if (preset.clearExisting) clearCalendarData(projectId)
    storeSettings(transaction, preset)
    const months = insertAll(monthsTable, preset.months)
    const newMonths = getMonthsByProject(projectId, transaction)
    for (const [place, { id }] of oldMonths.entries()) moveDays(transaction, id, newMonths, place)
    for (const { monthIndex, ...leapDay } of preset.monthLeapDays ?? []) {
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
  const given = Object.fromEntries(Object.entries(settings).filter(([, value]) => value !== null))
  if (getTimeSystemSettings(projectId, transaction))
    updateTimeSystemSettings({ ...given, projectId })
  else createTimeSystemSettings({ ...given, projectId })
}

const withPositions = (entries: readonly Entry[]) =>
  entries.map((entry, index) => ({ ...entry, position: entry.position ?? index }))
