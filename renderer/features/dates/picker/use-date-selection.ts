/*
 * Holds the rules for turning clicks on dates into a selection, and tells how each date should
 * look meanwhile. Single and yearly modes finish with one pick. A range keeps its first pick in
 * the caller's `pending`, previews up to the hovered date, and finishes with the second pick or
 * with `leaveOpen`.
 */
import type { Calendar } from '@shared/calendar/calendar'
import { compareDates } from '@shared/calendar/date-check'
import { isSameDay, type PickedDate } from '@shared/concepts/date-values'
import { useState } from 'react'
import type { DaySelection } from '../grid/timeline-day-cell'

export type SelectionMode = 'single' | 'range' | 'monthDay'

export type Selection = { readonly start: PickedDate; readonly end: PickedDate | null }

/** The first pick of a range, until its end is picked too. */
export type PendingStart = {
  readonly pending: PickedDate | null
  readonly setPending: (date: PickedDate | null) => void
}

/** What is selected in the calendar. A range takes two picks, and follows the pointer between them. */
export function useDateSelection(
  mode: SelectionMode,
  value: Selection | null,
  calendar: Calendar,
  { pending, setPending }: PendingStart,
  onPick: (selection: Selection) => void,
) {
  const [hovered, hover] = useState<PickedDate | null>(null)
  // The picks may come in either order: the 10th and then the 4th give a range from the 4th to the
  // 10th.
  const ordered = (a: PickedDate, b: PickedDate) =>
    compareDates(a, b, calendar) <= 0 ? { start: a, end: b } : { start: b, end: a }

  // Clears the hovered date as well, or the preview of the next range would reach to it before the
  // pointer moves.
  function finish(selection: Selection) {
    setPending(null)
    hover(null)
    onPick(selection)
  }

  function pick(date: PickedDate) {
    if (mode !== 'range') finish({ start: date, end: null })
    else if (pending) finish(ordered(pending, date))
    else setPending(date)
  }

  function stateOf(date: PickedDate): DaySelection {
    // A pending start hides the current value. Until something is hovered, the preview is that one
    // day.
    const shown = pending ? ordered(pending, hovered ?? pending) : value
    if (!shown) return {}
    const { start } = shown
    // A selection without an end marks its start as both ends.
    const end = shown.end ?? start
    // A yearly day matches in whichever year is shown, so the date takes over the year of the
    // selection first.
    if (mode === 'monthDay') return { isSelected: isSameDay({ ...date, year: start.year }, start) }
    if (mode === 'single') return { isSelected: isSameDay(date, start) }
    return {
      isStart: isSameDay(date, start),
      isEnd: isSameDay(date, end),
      inRange: compareDates(start, date, calendar) <= 0 && compareDates(date, end, calendar) <= 0,
    }
  }

  return {
    pending,
    pick,
    stateOf,
    // Without a pending start there is nothing to preview, so hovering causes no state change.
    hover: (date: PickedDate) => pending && hover(date),
    leaveOpen: () => pending && finish({ start: pending, end: null }),
  }
}
