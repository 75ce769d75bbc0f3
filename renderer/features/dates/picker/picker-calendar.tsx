/*
 * Lets the user pick a date, a range or a yearly day in a custom calendar. The shown month, the
 * chosen precision and the selection logic come together here: the header steps through months,
 * the middle shows either days or the month and year chooser, and both hand their date to the same
 * `pick`. A range that has only its first pick is held by the caller, through the `pending` props.
 * What the calendar lacks limits the precisions on offer and brings up a hint.
 */
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useModuleSwitches } from '@pages/workspace/settings/use-module-switches'
import type { Calendar } from '@shared/calendar/calendar'
import { formatYear } from '@shared/calendar/format-date'
import { formatDateRange, type PickedDate } from '@shared/concepts/date-values'
import { useRef, useState } from 'react'
import { type DatePrecision, DatePrecisionMenu } from '../choosers/date-precision-menu'
import { MonthNavigation } from '../choosers/month-navigation'
import { MonthYearChooser } from '../choosers/month-year-chooser'
import { useShownMonth } from '../choosers/use-shown-month'
import { CalendarSidebar } from '../grid/calendar-sidebar'
import { isDateOutsideBounds } from './date-bounds'
import { PickerDays } from './picker-days'
import {
  type PendingStart,
  type Selection,
  type SelectionMode,
  useDateSelection,
} from './use-date-selection'

type PickerCalendarProps = PendingStart & {
  readonly projectId: number
  readonly calendar: Calendar
  readonly mode: SelectionMode
  readonly value: Selection | null
  /** Where the calendar opens when there is no value. */
  readonly initialDate: PickedDate | null
  readonly showSidebar: boolean
  readonly showEra: boolean
  readonly onPick: (selection: Selection) => void
}

/**
 * A calendar without months can only give years, and one without weekdays has no columns to lay
 * days out in. The list runs from coarse to fine, which `precisions.at(-1)` below relies on.
 */
const precisionsOf = ({ months, weekdays }: Calendar): DatePrecision[] =>
  months.length === 0
    ? ['year']
    : weekdays.length === 0
      ? ['year', 'month']
      : ['year', 'month', 'day']

/**
 * Reads the precision off the fields that are filled: a day means 'day', a month alone 'month',
 * and neither 'year'. No date at all starts at 'day'.
 */
const precisionOf = (date: PickedDate | undefined): DatePrecision =>
  !date || date.day ? 'day' : date.month === null ? 'year' : 'month'

/** The content of the date picker's popover: days on a grid, months and years on wheels. */
export function PickerCalendar(props: PickerCalendarProps) {
  const { projectId, calendar, mode, value, showEra } = props
  const { t } = useTranslation()
  const { flags } = useModuleSwitches()
  const shown = useShownMonth(calendar, value?.start ?? props.initialDate)
  // `props` goes in as the `PendingStart`, so a half-picked range is the caller's state and
  // doesn't end with this component.
  const selection = useDateSelection(mode, value, calendar, props, props.onPick)
  // The value sets only the initial precision; later changes to it don't move the menu. A yearly
  // day has no coarser form, so it starts at 'day' even when its stored day is empty.
  const [wantedPrecision, setPrecision] = useState(
    precisionOf(mode === 'monthDay' ? undefined : value?.start),
  )
  const [isChoosing, setChoosing] = useState(false)
  const titleButton = useRef<HTMLButtonElement>(null)

  const { year, month, era } = shown
  const isYearly = mode === 'monthDay'
  const precisions = precisionsOf(calendar)
  // Falls back to the finest precision that the calendar offers. The wish itself is kept, so 'day'
  // comes back into force once the calendar has weekdays. The list is never empty.
  const precision = precisions.includes(wantedPrecision) ? wantedPrecision : precisions.at(-1)!
  const isByDay = precision === 'day'
  // What the chooser picks when no day is wanted. `month!` is read only at month precision, which
  // `precisionsOf` offers only for a calendar that has months.
  const coarseDate = {
    year,
    month: precision === 'year' ? null : month!.number,
    day: null,
    eraId: era?.id ?? null,
  }
  const title = (
    <>
      {precision !== 'year' && <span className="truncate">{month?.name}</span>}{' '}
      {!isYearly && (
        <span className="max-w-[60cqi] flex-none truncate">{formatYear(year, era, calendar)}</span>
      )}
    </>
  )
  // Names the chooser's button after what the pick will do: in a range the first pick sets the
  // start and the second the end.
  const coarseAction = mode !== 'range' ? 'select' : selection.pending ? 'setEnd' : 'setStart'
  // The chooser goes away together with its focused button, so the focus is handed to the title
  // button, which stays in place.
  const showDays = () => {
    setChoosing(false)
    titleButton.current?.focus()
  }

  // False when the calendar has both months and weekdays. One precision means that months are
  // missing, two that weekdays are. The second line tells that the timeline module is switched
  // off.
  const missing = precisions.length < 3 && (
    <div className="grid gap-1 text-muted-foreground text-xs">
      <p>
        {t(`timeSystem.datePicker.${precisions.length === 1 ? 'needsMonths' : 'needsWeekdays'}`)}
      </p>
      {!flags.timeline && (
        <p>{t('modules.isOff', { module: t('modules.items.timeline.label') })}</p>
      )}
    </div>
  )
  // A yearly day can't be picked at a coarser precision, so the hint takes the place of the whole
  // calendar. The return comes after the hooks, whose order must not change.
  if (isYearly && missing) return <div className="w-72 p-3">{missing}</div>

  // The width follows the week: ten weekdays ask for 10 * 40 + 24 = 424 pixels, and the minimum
  // width holds up shorter weeks. While the chooser covers the days, these stay laid out to keep
  // the height, and `inert` keeps the focus and the pointer out of them.
  return (
    <div className="flex">
      <div
        className="grid min-w-[min(--spacing(80),48vw)] grid-cols-1 content-start gap-2 p-3"
        style={{ width: calendar.weekdays.length * 40 + 24 }}
      >
        <div className="flex items-center gap-1">
          <MonthNavigation shown={shown} stepsMonths={precision !== 'year'} stepsYears={!isYearly}>
            {isByDay && !isYearly ? (
              <Button
                ref={titleButton}
                variant="ghost"
                size="xs"
                className="min-w-0 shrink gap-1 text-foreground text-sm"
                title={t('timeSystem.calendar.chooseMonthAndYear')}
                aria-expanded={isChoosing}
                onClick={() => setChoosing(!isChoosing)}
              >
                {title}
              </Button>
            ) : (
              <span className="flex min-w-0 gap-1 font-semibold">{title}</span>
            )}
          </MonthNavigation>
          {!isYearly && (
            <DatePrecisionMenu
              options={precisions}
              value={precision}
              onValueChange={setPrecision}
            />
          )}
        </div>
        {/* one height throughout: a popover that grows moves its days from under the pointer */}
        <div className="grid grid-cols-1 items-start *:[grid-area:1/1]">
          {isByDay && (
            <div className={isChoosing ? 'invisible' : undefined} inert={isChoosing}>
              <PickerDays {...{ projectId, calendar, shown, selection, isYearly }} month={month!} />
            </div>
          )}
          {(isChoosing || !isByDay) && (
            <MonthYearChooser
              {...{ calendar, shown, showEra }}
              showMonth={precision !== 'year'}
              selectLabel={t(`timeSystem.calendar.${isByDay ? 'jumpTo' : coarseAction}`)}
              selectDisabled={!isByDay && isDateOutsideBounds(coarseDate, calendar)}
              onSelect={isByDay ? showDays : () => selection.pick(coarseDate)}
            />
          )}
        </div>
        {mode === 'range' && (
          <div className="flex min-h-6 items-center justify-between gap-2">
            {selection.pending && (
              <>
                <span role="status" className="truncate text-muted-foreground text-xs">
                  {formatDateRange({ start: selection.pending, end: null }, calendar)} →{' '}
                  {t('timeSystem.datePicker.pickEnd')}
                </span>
                <Button variant="secondary" size="xs" onClick={selection.leaveOpen}>
                  {t('timeSystem.datePicker.noEnd')}
                </Button>
              </>
            )}
          </div>
        )}
        {missing}
      </div>
      {props.showSidebar && month && (
        <CalendarSidebar
          {...{ projectId, calendar, year, month }}
          className="w-44 flex-none divide-y divide-border border-border border-s px-3 *:py-3"
        />
      )}
    </div>
  )
}
