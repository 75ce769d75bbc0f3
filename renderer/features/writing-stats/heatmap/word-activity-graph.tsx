/*
 * Shows one year of writing with a switch between the daily, weekly and cumulative views. The days
 * pass through `buildYearWeeks` and `buildActivityCells`, and the resulting cells feed both the
 * grid and the row of month names, so the two line up. The chosen view is kept in a stored
 * preference that every graph shares. An error takes precedence over loading, and the grid is
 * drawn when neither applies.
 */
import { formatDay } from '@pages/foundation/format/dates'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import { Skeleton } from '@pages/foundation/kit/loading/skeleton'
import { useTodayKey } from '@pages/foundation/kit/watch/use-today-key'
import { storedAtom } from '@pages/foundation/preferences/stored-atom'
import { useTranslation } from '@pages/foundation/texts/translate'
import { oneOf } from '@shared/utils/one-of'
import { useAtom } from 'jotai'
import { type CSSProperties, type ReactNode, useMemo } from 'react'
import {
  type ActivityCell,
  type ActivityValue,
  buildActivityCells,
  buildYearWeeks,
  findMonthColumns,
  WORD_ACTIVITY_VIEWS,
  type WordActivityView,
} from './activity-cells'
import { ActivityGrid } from './activity-grid'

/**
 * Created once for the module, so all graphs on the page switch together.
 */
const viewAtom = storedAtom<WordActivityView>('word-activity-view', 'daily')

/** The scroller's padding. */
const EDGE_PX = 4

type WordActivityGraphProps = {
  /**
   * Days may be left out; the year is filled up with zeros.
   */
  readonly days: readonly ActivityValue[]
  readonly year: number
  readonly isLoading?: boolean
  readonly isError?: boolean
  /** Stands at the start of the header row. */
  readonly heading?: ReactNode
  readonly headerActions?: ReactNode
  /**
   * Handed on to the grid, which asks for it in the daily view.
   */
  readonly renderDayTooltip?: (cell: ActivityCell) => ReactNode
}

/** A year of writing as a heatmap of days, of weeks, or of the running total. */
export function WordActivityGraph({
  days,
  year,
  isLoading,
  isError,
  heading,
  headerActions,
  renderDayTooltip,
}: WordActivityGraphProps) {
  const { t } = useTranslation()
  const [storedView, setView] = useAtom(viewAtom)
  // The stored value may be none of the known views; the graph then falls back to the daily one.
  const view = oneOf(WORD_ACTIVITY_VIEWS, storedView) ?? 'daily'
  // Part of the cells' dependencies, as the date decides which days count as future and are
  // emptied.
  const today = useTodayKey()
  // Besides saving work, this keeps the cell objects the same between renders, which the memoised
  // cells of the grid rely on.
  const cells = useMemo(
    () => buildActivityCells(buildYearWeeks(days, year, today), view),
    [days, year, today, view],
  )
  // `--columns` is the last column plus one, 53 for 2026, and the month names use the same
  // columns. The grid's key holds year and view, so a change of either mounts it anew and drops
  // its focused and pointed dates. `scrollToToday` is defined outside the component because React
  // calls a ref function again whenever it is a new one, which would undo the writer's scrolling
  // on each render.
  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="flex flex-wrap items-center gap-2">
        {heading}
        <SegmentedControl
          className="ms-auto"
          aria-label={t('dashboard.wordCountCalendar.view')}
          options={WORD_ACTIVITY_VIEWS.map(value => ({
            value,
            label: t(`dashboard.wordCountCalendar.${value}`),
          }))}
          value={view}
          onValueChange={setView}
        />
        {headerActions}
      </div>
      {isError && (
        <p role="status" className="empty-state">
          {t('dashboard.wordCountCalendar.unavailable')}
        </p>
      )}
      {!isError && isLoading && (
        <div role="status" aria-label={t('dashboard.wordCountCalendar.loading')}>
          <Skeleton className="loading-place h-28" />
        </div>
      )}
      {!isError && !isLoading && (
        <div ref={scrollToToday} className="-m-1 overflow-x-auto p-1">
          <div
            className="min-w-120"
            style={{ '--columns': (cells.at(-1)?.column ?? 0) + 1 } as CSSProperties}
          >
            <ActivityGrid key={`${year} ${view}`} {...{ cells, view, today, renderDayTooltip }} />
            <div aria-hidden="true" className="activity-months">
              {findMonthColumns(cells, year).map(({ month, column }) => (
                <span key={month} style={{ gridColumnStart: column + 1 }}>
                  {formatDay(month, 'month')}
                </span>
              ))}
            </div>
          </div>
        </div>
      )}
    </div>
  )
}

/** Where a year is wider than its place, today is what the writer looks for. */
function scrollToToday(scroller: HTMLElement | null) {
  // The grid marks today in the daily view alone, so in the week views, and in years without
  // today, nothing is found and the scroller stays where it is.
  const today = scroller?.querySelector('[aria-current]')
  // React also calls this with null on unmount. Otherwise the right edges are compared: with
  // today's at 900 and the scroller's at 600, it scrolls on by 304, padding included.
  if (!scroller || !today) return
  scroller.scrollLeft +=
    today.getBoundingClientRect().right - scroller.getBoundingClientRect().right + EDGE_PX
}
