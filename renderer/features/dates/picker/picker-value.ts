/*
 * Translates between the values that the picker's host stores and the one `Selection` shape that
 * the calendar works with. Values go in through `resolvePickerSelection` and come back through
 * `reportSelection`, and the button's label is made from the same selection. Yearly days need the
 * most care: they are stored by month id, whereas a selection holds month numbers.
 */
import type { Calendar } from '@shared/calendar/calendar'
import { findMonthByNumber } from '@shared/calendar/months'
import {
  type DateRangeValue,
  type DateValue,
  formatDateRange,
  type MonthDayValue,
  toPickedDate,
} from '@shared/concepts/date-values'
import type { Selection } from './use-date-selection'

/**
 * Ties the value's type to `selectionMode`, so that a check of the mode also narrows `value` and
 * `onValueChange`.
 */
type Bound<Mode, Value> = Mode & {
  readonly value?: Value | null
  readonly onValueChange: (value: Value) => void
}

/** The mode decides what kind of value the picker takes and reports. */
export type PickerValueProps =
  | Bound<{ readonly selectionMode?: 'single' }, DateValue>
  | Bound<{ readonly selectionMode: 'range' }, DateRangeValue>
  | Bound<{ readonly selectionMode: 'monthDay' }, MonthDayValue>

/** The value of any mode as a selection; a yearly day stands in the epoch year. */
export function resolvePickerSelection(
  props: PickerValueProps,
  calendar: Calendar,
): Selection | null {
  if (props.selectionMode === 'monthDay') {
    // A month that is no longer in the calendar is not found, and the value then counts as none.
    const month = calendar.months.find(each => each.id === props.value?.month)
    const year = calendar.settings?.epoch_year ?? 1
    const day = props.value?.day ?? null
    return month ? { start: { year, month: month.number, day, eraId: null }, end: null } : null
  }
  // A single date is treated as a range without an end, so both modes share the lines below.
  const range = props.selectionMode === 'range' ? props.value : { start: props.value, end: null }
  const start = toPickedDate(range?.start)
  // A range without a start gives null, even if it has an end.
  return start && { start, end: toPickedDate(range?.end) }
}

/**
 * The way back from `resolvePickerSelection`. A single date drops the end, and a yearly day drops
 * the year and turns the month number into an id again. If no month has that number, nothing is
 * reported.
 */
export function reportSelection(props: PickerValueProps, selection: Selection, calendar: Calendar) {
  const { start } = selection
  if (props.selectionMode === 'range') props.onValueChange(selection)
  else if (props.selectionMode !== 'monthDay') props.onValueChange(start)
  else {
    const month = findMonthByNumber(calendar.months, start.month)
    if (month) props.onValueChange({ month: month.id, day: start.day })
  }
}

/** Null when there is no value. */
export function pickerButtonLabel(props: PickerValueProps, calendar: Calendar): string | null {
  if (props.selectionMode === 'monthDay') return formatMonthDay(props.value, calendar)
  const selection = resolvePickerSelection(props, calendar)
  return selection && formatDateRange(selection, calendar)
}

export function formatMonthDay(value: MonthDayValue | null | undefined, { months }: Calendar) {
  if (!value?.month || !value.day) return null
  // Day 5 of a month that has been deleted reads "Month 5".
  return `${months.find(month => month.id === value.month)?.name ?? 'Month'} ${value.day}`
}
