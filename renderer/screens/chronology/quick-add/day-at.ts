import type { Calendar } from '@shared/calendar/calendar'
import { formatWorldDate } from '@shared/calendar/format-date'
import type { PickedDate } from '@shared/concepts/date-values'
import { worldDateOfDecimalYear } from '../layout/decimal-years'
import { eraRowContains } from '../layout/era-rows'
import type { TimelineScale } from '../layout/timeline-scale'

/** The day at a horizontal position of the timeline, and its text. Null where there is no time. */
export function dayAt(
  x: number,
  scale: TimelineScale,
  calendar: Calendar,
): { readonly date: PickedDate; readonly text: string } | null {
  const index = scale.rowIndexAt(x)
  const row = scale.eraRows[index]!
  const value = scale.valueAt(x, index)
  if (x < scale.screenX(row.renderStart, index) || !eraRowContains(row, value)) return null

  // Without months the picker takes years only.
  const day =
    calendar.months.length > 0
      ? worldDateOfDecimalYear(value, calendar)
      : { year: Math.floor(value), month: null, day: null }
  const date = { ...day, eraId: row.era?.id ?? null }
  return { date, text: formatWorldDate(date, calendar).medium }
}
