import { attributeKeys } from '../attributes/attribute-keys'
import { type CalendarPart, calendarKeys } from '../calendar/calendar-keys'
import { dateKeys } from '../dates/date-keys'
import type { Id } from '../keys-under'
import type { ChangeRows, InProject, Stale } from './change-rows'

/** The main process resolves relative dates on the calendar, and takes deleted eras off all dates. */
const storedDates = (): Stale[] => [
  attributeKeys.attributes(),
  dateKeys.conceptDates(),
  dateKeys.linkedDateMatches(),
]

const alsoStale: Partial<Record<CalendarPart, (projectId: Id) => Stale[]>> = {
  months: id => [
    calendarKeys.monthLeapDays(id),
    calendarKeys.timeSystemMetrics(id),
    ...storedDates(),
  ],
  monthLeapDays: storedDates,
  weekdays: id => [
    calendarKeys.timeSystemSettings(id),
    calendarKeys.timeSystemMetrics(id),
    ...storedDates(),
  ],
  eras: id => [dateKeys.earliestLatestDates(id), ...storedDates()],
  timeSystemSettings: id => [calendarKeys.timeSystemMetrics(id)],
}

export const calendarChanges = {
  calendarPartChanged: ({ projectId, part }: InProject & { readonly part: CalendarPart }) => [
    calendarKeys[part](projectId),
    ...(alsoStale[part]?.(projectId) ?? []),
  ],
  calendarReplaced: () => [
    ...Object.values(calendarKeys).map(keyOf => keyOf()),
    dateKeys.earliestLatestDates(),
    ...storedDates(),
  ],
} satisfies ChangeRows
