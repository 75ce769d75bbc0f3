/*
 * Fills the month grid with days that can be picked. Each cell is turned into a full date, which
 * the shared selection uses to tell its state and to take clicks and hovering. Markers come from
 * the project's moons and seasons.
 */
import type { Calendar, Month } from '@shared/calendar/calendar'
import { baseMonthLength } from '@shared/calendar/months'
import type { ShownMonth } from '../choosers/use-shown-month'
import { MonthDayGrid } from '../grid/month-day-grid'
import { TimelineDayCell } from '../grid/timeline-day-cell'
import { useDayMarkers } from '../grid/use-day-markers'
import { isDateOutsideBounds } from './date-bounds'
import type { useDateSelection } from './use-date-selection'

type PickerDaysProps = {
  readonly projectId: number
  readonly calendar: Calendar
  readonly shown: ShownMonth
  readonly month: Month
  readonly selection: ReturnType<typeof useDateSelection>
  /** A day that comes every year can't be a leap day, and no bounds apply to it. */
  readonly isYearly: boolean
}

export function PickerDays({
  projectId,
  calendar,
  shown,
  month,
  selection,
  isYearly,
}: PickerDaysProps) {
  const markersOf = useDayMarkers(projectId, calendar, shown.year, month)
  return (
    <MonthDayGrid
      {...{ calendar, month }}
      year={shown.year}
      // what stands above and below the days stays in view
      className="max-h-[min(20rem,var(--available-height)-8.5rem)] [--day-height:32px]"
      renderDay={cell => {
        // Looked up by the cell's own month, because a cell may belong to a neighbour of the shown
        // one. The grid is built from the same calendar, so the month is found.
        const cellMonth = calendar.months.find(each => each.id === cell.monthId)!
        const date = {
          year: shown.year,
          month: cellMonth.number,
          day: cell.day,
          eraId: shown.era?.id ?? null,
        }
        // For a yearly day, a month with a base length of 28 disables a 29th cell; other modes ask
        // the calendar's bounds instead. Focus counts as hovering, so the arrow keys stretch a
        // pending range just as the pointer does.
        return (
          <TimelineDayCell
            cell={cell}
            markers={markersOf(cell)}
            {...selection.stateOf(date)}
            disabled={
              isYearly
                ? cell.day > baseMonthLength(cellMonth, calendar)
                : isDateOutsideBounds(date, calendar)
            }
            onClick={() => selection.pick(date)}
            onMouseEnter={() => selection.hover(date)}
            onFocus={() => selection.hover(date)}
          />
        )
      }}
    />
  )
}
