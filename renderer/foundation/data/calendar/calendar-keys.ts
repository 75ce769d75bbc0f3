/*
 * Builds the query keys for the parts of a project's calendar, one per kind of row, plus the
 * settings and the metrics.
 */
import { type Id, keysUnder } from '../keys-under'

export const calendarKeys = {
  months: keysUnder<[projectId: Id]>('months'),
  weekdays: keysUnder<[projectId: Id]>('weekdays'),
  eras: keysUnder<[projectId: Id]>('eras'),
  moons: keysUnder<[projectId: Id]>('moons'),
  seasons: keysUnder<[projectId: Id]>('seasons'),
  intercalaryDays: keysUnder<[projectId: Id]>('intercalaryDays'),
  monthLeapDays: keysUnder<[projectId: Id]>('monthLeapDays'),
  customDays: keysUnder<[projectId: Id]>('customDays'),
  timeSystemSettings: keysUnder<[projectId: Id]>('timeSystemSettings'),
  timeSystemMetrics: keysUnder<[projectId: Id]>('timeSystemMetrics'),
}

/**
 * Derived from the names above, so a new entry becomes a valid part by itself.
 */
export type CalendarPart = keyof typeof calendarKeys
