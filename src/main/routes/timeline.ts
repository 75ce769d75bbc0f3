/*
 * Maps request names to the main process's timeline functions, for the parts of a project's
 * calendar and its time system settings. An entry hands `checked` a list of argument schemas, in
 * the order of the arguments, beside the function that does the work. Reads and deletions take one
 * id, reorderings take an id and an array of ids, and creations and updates take one object whose
 * schema comes from `timeline-arguments`. Deletions, `clearCalendarData` and `applyCalendarPreset`
 * also pass `undoable`, which runs the work through `removing` and sends any resulting offer to
 * the page that asked.
 */
import { applyCalendarPreset, clearCalendarData } from '@main/api/timeline/calendar-presets'
import {
  getDaysByProject,
  getErasByProject,
  getIntercalaryDaysByProject,
  getMonthLeapDaysByMonth,
  getMonthLeapDaysByProject,
  getMonthsByProject,
  getSeasonsByProject,
  getTimeSystemSettings,
  getWeekdaysByProject,
} from '@main/api/timeline/calendar-reads'
import { createDay, deleteDay, reorderDays, updateDay } from '@main/api/timeline/custom-days'
import { createEra, deleteEra, reorderEras, updateEra } from '@main/api/timeline/eras'
import {
  createIntercalaryDay,
  deleteIntercalaryDay,
  updateIntercalaryDay,
} from '@main/api/timeline/intercalary-days'
import {
  createMonthLeapDay,
  deleteMonthLeapDay,
  updateMonthLeapDay,
} from '@main/api/timeline/month-leap-days'
import { createMonth, deleteMonth, reorderMonths, updateMonth } from '@main/api/timeline/months'
import { createMoon, deleteMoon, getMoonsByProject, updateMoon } from '@main/api/timeline/moons'
import {
  createSeason,
  deleteSeason,
  reorderSeasons,
  updateSeason,
} from '@main/api/timeline/seasons'
import { calculateTimeSystemMetrics } from '@main/api/timeline/time-system-metrics'
import {
  createTimeSystemSettings,
  updateTimeSystemSettings,
} from '@main/api/timeline/time-system-settings'
import {
  createWeekday,
  deleteWeekday,
  reorderWeekdays,
  updateWeekday,
} from '@main/api/timeline/weekdays'
import { calculateEarliestLatestDates } from '@main/api/timeline/year-span'
import { checked } from '@main/ipc/handler-table'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'
import {
  calendarPresetSchema,
  customDaySchemas,
  eraSchemas,
  intercalaryDaySchemas,
  leapDaySchemas,
  monthSchemas,
  moonSchemas,
  seasonSchemas,
  settingsSchema,
  weekdaySchemas,
} from './timeline-arguments'
import { undoable } from './undoable'

/**
 * The schema looks at each element by itself. An empty array passes, and [3, 3] passes wherever 3
 * alone does, so a reorder function gets the list in the order sent, with no promise from here
 * that the ids are distinct, complete or of one project.
 */
const idsSchema = z.array(positiveIdSchema)

/**
 * `undoable` belongs on requests that remove or replace the writer's work, and applying a preset
 * counts as one. For `deleteEra` with id 7, the deletion runs inside `removing`, and if that
 * yields an offer, the page hears 'removal:done' and can bring the era back. Without the third
 * argument the function would run outside `removing` and the page would hear nothing. The settings
 * share one schema for creating and updating, where the other kinds have one for each.
 * `getMonthLeapDaysByMonth` takes a month's id under the same schema as a project's id, so the
 * check can't tell them apart.
 */
export const timelineIpcHandlers = {
  getErasByProject: checked([positiveIdSchema], getErasByProject),
  createEra: checked([eraSchemas.create], createEra),
  updateEra: checked([eraSchemas.update], updateEra),
  deleteEra: checked([positiveIdSchema], deleteEra, undoable),
  reorderEras: checked([positiveIdSchema, idsSchema], reorderEras),

  getMonthsByProject: checked([positiveIdSchema], getMonthsByProject),
  createMonth: checked([monthSchemas.create], createMonth),
  updateMonth: checked([monthSchemas.update], updateMonth),
  deleteMonth: checked([positiveIdSchema], deleteMonth, undoable),
  reorderMonths: checked([positiveIdSchema, idsSchema], reorderMonths),

  getMonthLeapDaysByProject: checked([positiveIdSchema], getMonthLeapDaysByProject),
  getMonthLeapDaysByMonth: checked([positiveIdSchema], getMonthLeapDaysByMonth),
  createMonthLeapDay: checked([leapDaySchemas.create], createMonthLeapDay),
  updateMonthLeapDay: checked([leapDaySchemas.update], updateMonthLeapDay),
  deleteMonthLeapDay: checked([positiveIdSchema], deleteMonthLeapDay, undoable),

  getWeekdaysByProject: checked([positiveIdSchema], getWeekdaysByProject),
  createWeekday: checked([weekdaySchemas.create], createWeekday),
  updateWeekday: checked([weekdaySchemas.update], updateWeekday),
  deleteWeekday: checked([positiveIdSchema], deleteWeekday, undoable),
  reorderWeekdays: checked([positiveIdSchema, idsSchema], reorderWeekdays),

  getDaysByProject: checked([positiveIdSchema], getDaysByProject),
  createDay: checked([customDaySchemas.create], createDay),
  updateDay: checked([customDaySchemas.update], updateDay),
  deleteDay: checked([positiveIdSchema], deleteDay, undoable),
  reorderDays: checked([positiveIdSchema, idsSchema], reorderDays),

  getMoonsByProject: checked([positiveIdSchema], getMoonsByProject),
  createMoon: checked([moonSchemas.create], createMoon),
  updateMoon: checked([moonSchemas.update], updateMoon),
  deleteMoon: checked([positiveIdSchema], deleteMoon, undoable),

  getSeasonsByProject: checked([positiveIdSchema], getSeasonsByProject),
  createSeason: checked([seasonSchemas.create], createSeason),
  updateSeason: checked([seasonSchemas.update], updateSeason),
  deleteSeason: checked([positiveIdSchema], deleteSeason, undoable),
  reorderSeasons: checked([positiveIdSchema, idsSchema], reorderSeasons),

  getIntercalaryDaysByProject: checked([positiveIdSchema], getIntercalaryDaysByProject),
  createIntercalaryDay: checked([intercalaryDaySchemas.create], createIntercalaryDay),
  updateIntercalaryDay: checked([intercalaryDaySchemas.update], updateIntercalaryDay),
  deleteIntercalaryDay: checked([positiveIdSchema], deleteIntercalaryDay, undoable),

  getTimeSystemSettings: checked([positiveIdSchema], getTimeSystemSettings),
  createTimeSystemSettings: checked([settingsSchema], createTimeSystemSettings),
  updateTimeSystemSettings: checked([settingsSchema], updateTimeSystemSettings),
  calculateTimeSystemMetrics: checked([positiveIdSchema], calculateTimeSystemMetrics),
  calculateEarliestLatestDates: checked([positiveIdSchema], calculateEarliestLatestDates),
  clearCalendarData: checked([positiveIdSchema], clearCalendarData, undoable),
  applyCalendarPreset: checked([calendarPresetSchema], applyCalendarPreset, undoable),
}
