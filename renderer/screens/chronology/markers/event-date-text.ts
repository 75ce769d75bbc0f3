import type { Calendar, DatePoint } from '@shared/calendar/calendar'
import { findEra } from '@shared/calendar/eras'
import { formatWorldDate } from '@shared/calendar/format-date'
import { isSameDay } from '@shared/concepts/date-values'
import { type EntryDate, pointOf } from '../layout/timeline-events'

const knownTexts = new WeakMap<EntryDate, { calendar: Calendar; text: string }>()

/** "start → end" in the long form. Each year is written in the era that holds it, as the ruler does. */
export function eventDateText(date: EntryDate, calendar: Calendar): string {
  const known = knownTexts.get(date)
  if (known?.calendar === calendar) return known.text
  const format = (point: DatePoint) =>
    formatWorldDate({ ...point, era: findEra(point.year, calendar) }, calendar).long
  const [start, end] = [pointOf(date, 'start')!, pointOf(date, 'end')]
  const text = end && !isSameDay(start, end) ? `${format(start)} → ${format(end)}` : format(start)
  knownTexts.set(date, { calendar, text })
  return text
}
