// biome-ignore-all lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: a CSS grid with ARIA roles; only its days take the focus
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import type { Calendar, Month } from '@shared/calendar/calendar'
import { abbreviationOf } from '@shared/calendar/date-labels'
import { buildMonthGrid, type MonthGridCell, mostWeeksOfMonth } from '@shared/calendar/month-grid'
import {
  type CSSProperties,
  type FocusEvent,
  Fragment,
  type KeyboardEvent,
  type ReactNode,
  useMemo,
  useState,
} from 'react'
import './month-grid.css'

/**
 * Day cells come from the caller through `renderDay`. Focus works on what they render: a cell
 * needs the `gridcell` role for the arrow keys to find it, and must be an enabled button to take
 * the focus when the grid is entered.
 */
type MonthDayGridProps = {
  readonly calendar: Calendar
  readonly year: number
  readonly month: Month
  /** Renders a `TimelineDayCell`; it is not called for placeholders. */
  readonly renderDay: (cell: MonthGridCell) => ReactNode
  readonly className?: string
}

/** One month under its weekdays. It is one tab stop; the arrow keys move between its days. */
export function MonthDayGrid({ calendar, year, month, renderDay, className }: MonthDayGridProps) {
  // Compares `month` and `calendar` by identity, so a render caused by hovering or focus reuses
  // the grid as long as the caller passes the same objects.
  const grid = useMemo(() => buildMonthGrid(year, month.id, calendar), [year, month, calendar])
  const [hasFocus, setHasFocus] = useState(false)
  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (!grid) return null
  const columns = calendar.weekdays.length
  // The index of the first cell of each week: 35 cells in 7 columns give 0, 7, 14, 21 and 28.
  const weeks = Array.from({ length: grid.cells.length / columns }, (_, week) => week * columns)
  return (
    <div
      role="grid"
      aria-label={month.name}
      tabIndex={hasFocus ? -1 : 0}
      className={mergeClassNames('month-grid', className)}
      style={{ '--columns': columns, '--rows': mostWeeksOfMonth(calendar) } as CSSProperties}
      onFocus={event => {
        // With the focus inside, the container leaves the tab order, so Shift+Tab on a day goes
        // out of the grid and not back to its container. React's focus and blur events bubble: a
        // move between days sets this to false and then to true again.
        setHasFocus(true)
        enterGrid(event)
      }}
      onBlur={() => setHasFocus(false)}
      onKeyDown={event => moveFocus(event, columns)}
    >
      <div role="row" className="contents">
        {calendar.weekdays.map(weekday => (
          <div key={weekday.id} role="columnheader" title={weekday.name} className="weekday-head">
            {abbreviationOf(weekday)}
          </div>
        ))}
      </div>
      {weeks.map(first => (
        <div key={first} role="row" className="contents">
          {grid.cells.slice(first, first + columns).map((cell, column) => (
            <Fragment key={calendar.weekdays[column]!.id}>
              {cell.day === 0 ? <div role="gridcell" /> : renderDay(cell)}
            </Fragment>
          ))}
        </div>
      ))}
    </div>
  )
}

function enterGrid({ target, currentTarget: grid }: FocusEvent<HTMLElement>) {
  // Focus events of the days bubble up here too and are ignored. `:focus-visible` keeps a mouse
  // press on the container from throwing the focus onto a day.
  if (target !== grid || !grid.matches(':focus-visible')) return
  const day = (filter: string) => grid.querySelector<HTMLElement>(`button:enabled${filter}`)
  // Prefers the first selected day that is enabled, then the first enabled day of the month
  // itself. If there is neither, the focus stays on the container.
  const first = day('[aria-selected="true"]') ?? day(':not([data-outside])')
  first?.focus()
}

function moveFocus(event: KeyboardEvent<HTMLElement>, columns: number) {
  // In a week of 7 days, ArrowUp is -7 and ArrowDown 7. Any other key gives undefined and keeps
  // its default action.
  const step = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }[event.key]
  // Placeholders and disabled days are counted as well; without them a step of one week would land
  // in the wrong column.
  const cells = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="gridcell"]')]
  const index = cells.indexOf(event.target as HTMLElement)
  if (!step || index === -1) return
  event.preventDefault()
  // A step beyond either end finds no cell, and a placeholder or disabled button doesn't accept
  // the focus, so in these cases it stays where it was.
  cells[index + step]?.focus()
}
