/*
 * Maps calendar changes to the queries they make stale. A changed part refreshes its own key and
 * whatever the alsoStale table adds for it.
 */
import { type CalendarPart, calendarKeys } from '../calendar/calendar-keys'
import { dateKeys } from '../dates/date-keys'
import type { Id } from '../keys-under'
import type { ChangeRows, InProject, Stale } from './change-rows'
import { attributeDates } from './stale-groups'

/** The main process resolves relative dates on the calendar, and takes deleted eras off all dates. All days leave a deleted month. */
const alsoStale: Partial<Record<CalendarPart, (projectId: Id) => Stale[]>> = {
  months: id => [
    calendarKeys.monthLeapDays(id),
    calendarKeys.customDays(id),
    calendarKeys.intercalaryDays(id),
    calendarKeys.seasons(id),
    calendarKeys.timeSystemMetrics(id),
    ...attributeDates(),
  ],
  monthLeapDays: id => [calendarKeys.months(id), ...attributeDates()],
  weekdays: id => [
    calendarKeys.timeSystemSettings(id),
    calendarKeys.timeSystemMetrics(id),
    ...attributeDates(),
  ],
  eras: attributeDates,
  // Rows are not followed from one to the next. Changed weekdays reach the metrics because their
  // own row lists them, not by way of this one, so each row must be complete in itself.
  timeSystemSettings: id => [calendarKeys.timeSystemMetrics(id)],
}

export const calendarChanges = {
  // A part without a row in alsoStale refreshes its own key alone.
  calendarPartChanged: ({ projectId, part }: InProject & { readonly part: CalendarPart }) => [
    calendarKeys[part](projectId),
    ...(alsoStale[part]?.(projectId) ?? []),
  ],
  // Called without a project id, each key covers its part of the calendar in all projects.
  calendarReplaced: () => [
    ...Object.values(calendarKeys).map(keyOf => keyOf()),
    ...attributeDates(),
  ],
  timelineLabelPinned: ({ projectId }: InProject) => [dateKeys.conceptDates(projectId)],
} satisfies ChangeRows
