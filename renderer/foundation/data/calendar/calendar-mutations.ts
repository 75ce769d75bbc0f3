/*
 * Changes a project's calendar through `window.api`. The hooks for single parts pass
 * `useCalendarMutation` the project, the name of the part, the request and, where the outcome can
 * be foreseen, a function that changes the cached rows ahead of the answer. Applying a preset and
 * clearing the calendar touch many parts at once, so they bypass that helper and report
 * `calendarReplaced` themselves.
 */
import { toColumns } from '@shared/calendar/request-fields'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/popups/report-failure'
import { toast } from '../../kit/popups/toast'
import { translate } from '../../texts/translate'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import {
  type CachedRow,
  changeRow,
  removeRow,
  reorderRows,
  useCalendarMutation,
} from './use-calendar-mutation'

/**
 * Takes the type of a request's first parameter from `WindowApi`, so the hooks follow a change of
 * the request's signature.
 */
type Argument<Name extends keyof WindowApi> = WindowApi[Name] extends (
  first: infer First,
) => unknown
  ? First
  : never

/** The arguments of a request without the project, which each hook gets once. */
export type FieldsOf<Name extends keyof WindowApi> = Omit<Argument<Name>, 'projectId'>

/**
 * The whole argument, unlike `FieldsOf`: `useApplyCalendarPreset` gets no project of its own, so
 * the payload must bring everything the request needs.
 */
export type CalendarPresetPayload = Argument<'applyCalendarPreset'>

/**
 * No optimistic change is given, so a new month is not shown ahead of the answer. The project is
 * spread in last and therefore wins over a field of the same name.
 */
export const useCreateMonth = (projectId: number) =>
  useCalendarMutation(projectId, 'months', (fields: FieldsOf<'createMonth'>) =>
    window.api.createMonth({ ...fields, projectId }),
  )

/**
 * The request is passed on as it is, because its argument already names the row. The project
 * serves only the helper.
 */
export const useUpdateMonth = (projectId: number) =>
  useCalendarMutation(projectId, 'months', window.api.updateMonth, { optimistic: changeRow })

export const useDeleteMonth = (projectId: number) =>
  useCalendarMutation(projectId, 'months', window.api.deleteMonth, { optimistic: removeRow })

/**
 * The request wants the project before the ids, so it is wrapped. Callers pass the ids alone, in
 * their new order.
 */
export const useReorderMonths = (projectId: number) =>
  useCalendarMutation(
    projectId,
    'months',
    (ids: number[]) => window.api.reorderMonths(projectId, ids),
    { optimistic: reorderRows },
  )

/**
 * Unlike the other create requests, this one is sent without a project, so `projectId` is used
 * only for the helper.
 */
export const useCreateMonthLeapDay = (projectId: number) =>
  useCalendarMutation(projectId, 'monthLeapDays', (fields: FieldsOf<'createMonthLeapDay'>) =>
    window.api.createMonthLeapDay(fields),
  )

export const useUpdateMonthLeapDay = (projectId: number) =>
  useCalendarMutation(projectId, 'monthLeapDays', window.api.updateMonthLeapDay, {
    optimistic: changeRow,
  })

export const useDeleteMonthLeapDay = (projectId: number) =>
  useCalendarMutation(projectId, 'monthLeapDays', window.api.deleteMonthLeapDay, {
    optimistic: removeRow,
  })

export const useCreateWeekday = (projectId: number) =>
  useCalendarMutation(projectId, 'weekdays', (fields: FieldsOf<'createWeekday'>) =>
    window.api.createWeekday({ ...fields, projectId }),
  )

export const useUpdateWeekday = (projectId: number) =>
  useCalendarMutation(projectId, 'weekdays', window.api.updateWeekday, { optimistic: changeRow })

export const useDeleteWeekday = (projectId: number) =>
  useCalendarMutation(projectId, 'weekdays', window.api.deleteWeekday, { optimistic: removeRow })

export const useReorderWeekdays = (projectId: number) =>
  useCalendarMutation(
    projectId,
    'weekdays',
    (ids: number[]) => window.api.reorderWeekdays(projectId, ids),
    { optimistic: reorderRows },
  )

export const useCreateEra = (projectId: number) =>
  useCalendarMutation(projectId, 'eras', (fields: FieldsOf<'createEra'>) =>
    window.api.createEra({ ...fields, projectId }),
  )

/**
 * Names its own failure text, which the other hooks for calendar parts leave to the helper.
 */
export const useUpdateEra = (projectId: number) =>
  useCalendarMutation(projectId, 'eras', window.api.updateEra, {
    optimistic: changeRow,
    failure: 'timeSystem.eras.updateFailed',
  })

export const useDeleteEra = (projectId: number) =>
  useCalendarMutation(projectId, 'eras', window.api.deleteEra, { optimistic: removeRow })

/**
 * The one create hook with an optimistic row. `appendMoon` fills in defaults, lets the given
 * fields replace them, and sets the id last so that nothing can replace it: at a clock value of
 * 1700000000000 the id is -1700000000000. It is a constant declared further down, which works
 * because it is read only when the hook runs, after the module has loaded.
 */
export const useCreateMoon = (projectId: number) =>
  useCalendarMutation(
    projectId,
    'moons',
    (fields: FieldsOf<'createMoon'>) => window.api.createMoon({ ...fields, projectId }),
    { optimistic: appendMoon },
  )

export const useUpdateMoon = (projectId: number) =>
  useCalendarMutation(projectId, 'moons', window.api.updateMoon, { optimistic: changeRow })

export const useDeleteMoon = (projectId: number) =>
  useCalendarMutation(projectId, 'moons', window.api.deleteMoon, { optimistic: removeRow })

/**
 * As with months, the new season waits for the answer; only changes and deletions are shown early.
 */
export const useCreateSeason = (projectId: number) =>
  useCalendarMutation(projectId, 'seasons', (fields: FieldsOf<'createSeason'>) =>
    window.api.createSeason({ ...fields, projectId }),
  )

export const useUpdateSeason = (projectId: number) =>
  useCalendarMutation(projectId, 'seasons', window.api.updateSeason, { optimistic: changeRow })

export const useDeleteSeason = (projectId: number) =>
  useCalendarMutation(projectId, 'seasons', window.api.deleteSeason, { optimistic: removeRow })

export const useCreateIntercalaryDay = (projectId: number) =>
  useCalendarMutation(projectId, 'intercalaryDays', (fields: FieldsOf<'createIntercalaryDay'>) =>
    window.api.createIntercalaryDay({ ...fields, projectId }),
  )

export const useUpdateIntercalaryDay = (projectId: number) =>
  useCalendarMutation(projectId, 'intercalaryDays', window.api.updateIntercalaryDay, {
    optimistic: changeRow,
  })

export const useDeleteIntercalaryDay = (projectId: number) =>
  useCalendarMutation(projectId, 'intercalaryDays', window.api.deleteIntercalaryDay, {
    optimistic: removeRow,
  })

/**
 * The request speaks of a day, while the cache part is called `customDays`; the name passed here
 * must be the one in `calendarKeys`.
 */
export const useCreateDay = (projectId: number) =>
  useCalendarMutation(projectId, 'customDays', (fields: FieldsOf<'createDay'>) =>
    window.api.createDay({ ...fields, projectId }),
  )

export const useUpdateDay = (projectId: number) =>
  useCalendarMutation(projectId, 'customDays', window.api.updateDay, { optimistic: changeRow })

export const useDeleteDay = (projectId: number) =>
  useCalendarMutation(projectId, 'customDays', window.api.deleteDay, { optimistic: removeRow })

/** Creates the settings row with the first change. Writes run in turn, so there is never a second create. */
export const useWriteTimeSystemSettings = (projectId: number) =>
  useCalendarMutation(
    projectId,
    'timeSystemSettings',
    async (fields: FieldsOf<'updateTimeSystemSettings'>) =>
      (await window.api.getTimeSystemSettings(projectId))
        ? window.api.updateTimeSystemSettings({ ...fields, projectId })
        : window.api.createTimeSystemSettings({ ...fields, projectId }),
  )

/**
 * Replaces calendar data in one request, with nothing shown in advance.
 */
export function useApplyCalendarPreset() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['applyCalendarPreset'],
    mutationFn: (preset: CalendarPresetPayload) => window.api.applyCalendarPreset(preset),
    // The title is a translated sentence, and the error's own message goes below it.
    onError: error =>
      toast.error(translate('timeSystem.presetSelector.applyFailed'), {
        description: error.message,
      }),
    // Runs after a failure too, so the screen does not rely on what was cached before the attempt.
    // The returned promise keeps the mutation pending until the refresh is done.
    onSettled: () => refreshAfter(client, 'calendarReplaced'),
  })
}

/**
 * Takes the project once, so the mutation itself is started without an argument.
 */
export function useClearCalendar(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.clearCalendarData(projectId),
    onError: reportFailure,
    // Reports the same change as a preset does, after success and failure alike.
    onSettled: () => refreshAfter(client, 'calendarReplaced'),
  })
}

/** The new moon shows at once, under a negative id that no stored moon can have. */
const appendMoon = (moons: readonly CachedRow[], fields: object) => [
  ...moons,
  { phase_offset: 0, color: null, is_visible: 1, ...toColumns(fields), id: -Date.now() },
]
