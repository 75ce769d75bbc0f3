/*
 * Formats an event's date as long-form text and keeps the result per date object, so repeated
 * renders reuse it.
 */
import { rangeOfEvent } from '@pages/foundation/data/attributes/attribute-dates'
import type { Calendar } from '@shared/calendar/calendar'
import { formatDateRange } from '@shared/concepts/date-values'
import type { EntryDate } from '../layout/timeline-events'

const knownTexts = new WeakMap<EntryDate, { calendar: Calendar; text: string }>()

/** "start → end" in the long form. */
export function eventDateText(date: EntryDate, calendar: Calendar): string {
  const known = knownTexts.get(date)
  // Another calendar object misses here, and its text then replaces the remembered one.
  if (known?.calendar === calendar) return known.text
  const text = formatDateRange(rangeOfEvent(date), calendar, 'long') ?? ''
  knownTexts.set(date, { calendar, text })
  return text
}
