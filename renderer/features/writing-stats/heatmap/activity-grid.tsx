/*
 * Draws a year's cells as a grid of buttons that can be walked with the arrow keys. The grid keeps
 * two dates: the one last focused, which decides the single tab stop, and the one pointed at,
 * which decides what the shared tooltip shows. A cell reports pointer and focus through one
 * callback, so keyboard users get the same tooltip. Labels are worked out once per set of cells
 * and serve both as accessible names and as the tooltip's default text.
 */
import { formatDay } from '@pages/foundation/format/dates'
import { formatCount } from '@pages/foundation/format/numbers'
import { Tooltip, TooltipContent } from '@pages/foundation/kit/popups/tooltip'
import type { Translate } from '@pages/foundation/texts/text-keys'
import { useTranslation } from '@pages/foundation/texts/translate'
import { clamp } from '@shared/utils/clamp'
import { type KeyboardEvent, memo, type ReactNode, useMemo, useState } from 'react'
import type { ActivityCell, WordActivityView } from './activity-cells'
import './activity-grid.css'

type ActivityGridProps = {
  readonly cells: readonly ActivityCell[]
  readonly view: WordActivityView
  readonly today: string
  /**
   * Used in the daily view alone; where it returns nothing, the cell's label is shown instead.
   */
  readonly renderDayTooltip?: (cell: ActivityCell) => ReactNode
}

/**
 * Holds the date and not the cell, so the tooltip follows new values when the cells are rebuilt
 * while it is open.
 */
type Pointed = { readonly date: string; readonly element: HTMLElement }

const VALUE_TEXTS = {
  daily: 'activityWords',
  weekly: 'weekWords',
  cumulative: 'cumulativeWords',
} as const

/** Most days are alike, and to fill in a text for each of a year's takes longer than to draw them. */
function labelCells(cells: readonly ActivityCell[], view: WordActivityView, t: Translate) {
  // Keyed by value: all days with 0 words share one text, and only the date in front of it
  // differs.
  const words = new Map<number, string>()
  return cells.map(({ date, value }) => {
    const text =
      words.get(value) ??
      t(`dashboard.wordCountCalendar.${VALUE_TEXTS[view]}`, { value: formatCount(value) })
    words.set(value, text)
    return `${formatDay(date)} · ${text}`
  })
}

/** The squares of a year. They share one tooltip and one tab stop. */
export function ActivityGrid({ cells, view, today, renderDayTooltip }: ActivityGridProps) {
  const { t } = useTranslation()
  const [focusedDate, setFocusedDate] = useState<string>()
  const [pointed, setPointed] = useState<Pointed | null>(null)
  // Before anything is focused, or when that date isn't among the cells, `findIndex` gives -1,
  // which is raised to 0. So the first cell can be reached with Tab.
  const tabStop = Math.max(
    0,
    cells.findIndex(({ date }) => date === focusedDate),
  )
  const labels = useMemo(() => labelCells(cells, view, t), [cells, view, t])
  // With nothing pointed at this is -1, `pointedCell` is undefined and the tooltip stays closed.
  const pointedAt = cells.findIndex(({ date }) => date === pointed?.date)
  const pointedCell = cells[pointedAt]

  const moveFocus = (event: KeyboardEvent) => {
    // Cells run in date order, so in the daily view the square to the right is seven cells on; in
    // the week views it is the next one.
    const step = stepOf(event.key, view === 'daily' ? 7 : 1)
    // Other keys, Tab among them, keep their usual effect.
    if (step === undefined) return
    event.preventDefault()
    const buttons = event.currentTarget.querySelectorAll('button')
    // The buttons stand in the same order as the cells. From cell 3, ArrowLeft gives -4 and so
    // lands on 0. The focus event then moves the tab stop along.
    buttons[clamp(tabStop + step, 0, cells.length - 1)]?.focus()
  }
  return (
    <>
      <fieldset
        aria-label={t('common.shared.writingActivity')}
        className="activity-grid"
        onKeyDown={moveFocus}
        onFocus={({ target }) => setFocusedDate(target.dataset.activityDate)}
        onBlur={() => setPointed(null)}
        onPointerLeave={() => setPointed(null)}
      >
        {cells.map((cell, index) => (
          <Cell
            key={cell.date}
            cell={cell}
            label={labels[index]!}
            isToday={view === 'daily' && cell.date === today}
            isTabStop={index === tabStop}
            onPoint={setPointed}
          />
        ))}
      </fieldset>
      <Tooltip open={pointedCell !== undefined} onOpenChange={() => setPointed(null)}>
        <TooltipContent anchor={pointed?.element} className="pointer-events-none max-w-none">
          {pointedCell &&
            ((view === 'daily' && renderDayTooltip?.(pointedCell)) || labels[pointedAt])}
        </TooltipContent>
      </Tooltip>
    </>
  )
}

function stepOf(key: string, week: number): number | undefined {
  // Home and End overshoot on purpose: the caller clamps an infinite step to the first or the last
  // cell.
  const far = Number.POSITIVE_INFINITY
  return { ArrowRight: week, ArrowLeft: -week, ArrowDown: 1, ArrowUp: -1, Home: -far, End: far }[
    key
  ]
}

type CellProps = {
  readonly cell: ActivityCell
  readonly label: string
  readonly isToday: boolean
  readonly isTabStop: boolean
  readonly onPoint: (pointed: Pointed) => void
}

/**
 * Memoised, as a year has hundreds of these. `cell`, `label` and the state setter stay the same
 * between renders, so an arrow key redraws just the cells that lose or gain the tab stop.
 */
const Cell = memo(function Cell({ cell, label, isToday, isTabStop, onPoint }: CellProps) {
  const { date, column, row, levels } = cell
  // `currentTarget` is the button, also when the pointer came in over one of its squares, so the
  // tooltip is anchored to the whole cell.
  const point = ({ currentTarget }: { currentTarget: HTMLElement }) =>
    onPoint({ date, element: currentTarget })
  // Grid lines count from 1, hence the added ones. A day takes one row; a week starts at row 0 and
  // spans seven. The delay is the same for a square in either view: column 2, fourth from the top,
  // waits 2 * 8 + 3 * 12 = 52 ms.
  return (
    <button
      type="button"
      tabIndex={isTabStop ? 0 : -1}
      aria-label={label}
      aria-current={isToday ? 'date' : undefined}
      data-activity-date={date}
      data-activity-future={cell.isFuture || undefined}
      style={{ gridColumn: column + 1, gridRow: `${row + 1} / span ${levels.length}` }}
      onPointerEnter={point}
      onFocus={point}
    >
      {levels.map((level, square) => (
        <i
          // biome-ignore lint/suspicious/noArrayIndexKey: a square is its place in the column
          key={square}
          data-level={level}
          style={{ animationDelay: `${column * 8 + (row + square) * 12}ms` }}
        />
      ))}
    </button>
  )
})
