/*
 * Lets the user choose a season's first and last day on a month grid, without a year. The first
 * click starts a pending range, pointing at or focusing other days moves its end, and the second
 * click reports the finished range to the caller. While a range is pending it is drawn in place of
 * the stored one. The caller owns the stored range; only the pending one and the shown month are
 * kept on this side.
 */
import { MonthNavigation } from '@pages/features/dates/choosers/month-navigation'
import { useShownMonth } from '@pages/features/dates/choosers/use-shown-month'
import { MonthDayGrid } from '@pages/features/dates/grid/month-day-grid'
import { TimelineDayCell } from '@pages/features/dates/grid/timeline-day-cell'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar } from '@shared/calendar/calendar'
import type { MonthGridCell } from '@shared/calendar/month-grid'
import { findMonthByNumber } from '@shared/calendar/months'
import {
  rangeContains,
  rangeWraps,
  type SeasonDay,
  type SeasonRange,
} from '@shared/calendar/seasons'
import { useState } from 'react'
import { ChoiceSelect } from '../list/choice-select'

type SeasonDatePickerProps = {
  /** Has at least one month. */
  readonly calendar: Calendar
  /**
   * Null means that no dates are set, and is also what the clear button reports.
   */
  readonly range: SeasonRange | null
  readonly onRangeChange: (range: SeasonRange | null) => void
}

/** Picks a first and a last day of the year; a last day before the first runs over the year's end. */
export function SeasonDatePicker({ calendar, range, onRangeChange }: SeasonDatePickerProps) {
  const { t } = useTranslation()
  // Opens on the month where the stored range starts; year and day play no part in a season and
  // are passed as null.
  const shown = useShownMonth(calendar, {
    year: null,
    month: range?.start.month ?? null,
    day: null,
  })
  // Null until a first day is clicked. This also selects the prompt and whether the cancel button
  // is shown; cancelling drops the pending range and the stored one is drawn again.
  const [pending, setPending] = useState<SeasonRange | null>(null)
  const band = pending ?? range
  // Must stay below the hooks, because React needs them called in the same order on every render.
  if (calendar.weekdays.length === 0)
    return <p className="text-muted-foreground">{t('timeSystem.datePicker.needsWeekdays')}</p>

  function renderDay(cell: MonthGridCell) {
    // Grid cells know their month by id, while season days use the month's number, so the month
    // has to be looked up before anything is compared.
    const month = calendar.months.find(each => each.id === cell.monthId)!
    const point = { month: month.number, day: cell.day }
    const isPoint = (other: SeasonDay | undefined) =>
      other?.month === point.month && other.day === point.day
    // Does nothing until a first day is picked. It is bound to focus as well as to the mouse, so
    // the preview also follows keyboard movement.
    const follow = () => pending && setPending({ ...pending, end: point })
    // An end before the start is kept as it is and not swapped: from month 12 to month 2 means a
    // season over the year's end. The wrap attribute becomes undefined when it doesn't apply,
    // because React would otherwise write a data attribute of false as the text "false".
    return (
      <TimelineDayCell
        cell={cell}
        aria-label={t('timeSystem.seasonDatePicker.dayLabel', { month: month.name, day: cell.day })}
        isStart={isPoint(band?.start)}
        isEnd={isPoint(band?.end)}
        inRange={band !== null && rangeContains(band, point, calendar)}
        data-wraps={(band && rangeWraps(band, calendar)) || undefined}
        onClick={() =>
          pending
            ? onRangeChange({ ...pending, end: point })
            : setPending({ start: point, end: point })
        }
        onMouseEnter={follow}
        onFocus={follow}
      />
    )
  }

  // The grid needs some year to lay out its days, so it takes the epoch year, or 1 if none is set,
  // and the navigation doesn't step through years. The non-null shown month relies on the calendar
  // having at least one month.
  return (
    <>
      <div>
        <p role="status" className="font-semibold">
          {t(`timeSystem.seasonDatePicker.${pending ? 'pickEnd' : 'pickStartEnd'}`)}
        </p>
        <p className="text-muted-foreground text-xs">{t('timeSystem.seasonDatePicker.wrapHint')}</p>
      </div>
      <MonthNavigation shown={shown} stepsYears={false}>
        <ChoiceSelect
          label={t('common.month')}
          className="mx-2 h-7"
          options={calendar.months.map(month => ({ value: month.number, label: month.name }))}
          value={shown.month?.number}
          onChange={number => shown.setMonth(findMonthByNumber(calendar.months, number)!)}
        />
      </MonthNavigation>
      <MonthDayGrid
        calendar={calendar}
        year={calendar.settings?.epoch_year ?? 1}
        month={shown.month!}
        renderDay={renderDay}
      />
      <div className="flex">
        {pending && (
          <Button variant="ghost" size="sm" onClick={() => setPending(null)}>
            {t('timeSystem.seasonDatePicker.cancelSelection')}
          </Button>
        )}
        <Button variant="ghost" size="sm" className="ms-auto" onClick={() => onRangeChange(null)}>
          {t('timeSystem.seasonDatePicker.clearDates')}
        </Button>
      </div>
    </>
  )
}
