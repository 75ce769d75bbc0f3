/*
 * Renders the month, era and year of a calendar view as turning wheels. They keep no choice of
 * their own: each shows a value of the `ShownMonth` it is given and reports through that object's
 * setters, so turning one wheel can move another, as when a chosen era shifts the year.
 * `CalendarWheel` holds the look they share. The year wheel alone has state, the center of the
 * stretch of years it currently holds.
 */
import { DetentWheel, type DetentWheelProps } from '@pages/foundation/kit/wheel/detent-wheel'
import { createTickSound } from '@pages/foundation/kit/wheel/effects/tick-sound'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Calendar, Era, Month } from '@shared/calendar/calendar'
import { toDisplayYear } from '@shared/calendar/era-years'
import { computeEraRanges, countedEra, findEra } from '@shared/calendar/eras'
import { useMemo, useState } from 'react'
import { calendarYearBounds, type ShownMonth } from './use-shown-month'

/** The year wheel holds this many years on each side of its center, and moves on near their end. */
const YEAR_REACH = 100
const YEAR_EDGE = 40

/**
 * One sound for the whole module, shared by the three wheels.
 */
const playTick = createTickSound({ volume: 0.12 })
const idOf = (record: Month | Era) => record.id

type WheelProps = Pick<DetentWheelProps<unknown>, 'ref' | 'className'> & {
  readonly calendar: Calendar
  readonly shown: ShownMonth
}

/**
 * The props are spread last, so a wheel can replace any of the defaults set here.
 */
const CalendarWheel = <Item,>(props: DetentWheelProps<Item>) => (
  <DetentWheel
    itemSize={32}
    visibleCount={5}
    magnify={1.05}
    rowLag={1}
    grip={1}
    indicator={{ shape: 'underline', fit: 'content', paddingX: 0, color: 'var(--primary)' }}
    onTick={playTick}
    renderItem={(item, { index }) => (
      <span className="block truncate px-2 tabular-nums">{props.getLabel?.(item, index)}</span>
    )}
    {...props}
  />
)

export function MonthWheel({ calendar, shown, ...props }: WheelProps) {
  const { t } = useTranslation()
  return (
    <CalendarWheel
      label={t('common.month')}
      items={calendar.months}
      value={shown.month}
      getKey={idOf}
      getLabel={month => month.name}
      onChange={shown.setMonth}
      {...props}
    />
  )
}

export function EraWheel({ calendar, shown, ...props }: WheelProps) {
  const { t } = useTranslation()
  // Kept between renders while the calendar is the same, so the wheel gets the same array of
  // items.
  const eras = useMemo(() => computeEraRanges(calendar).map(range => range.era), [calendar])
  return (
    <CalendarWheel
      label={t('common.shared.era')}
      items={eras}
      value={shown.era}
      getKey={idOf}
      getLabel={era => era.abbreviation || era.name}
      onChange={shown.setEra}
      {...props}
    />
  )
}

export function YearWheel({ calendar, shown, ...props }: WheelProps) {
  const { t } = useTranslation()
  const [center, setCenter] = useState(shown.year)
  // Setting state while rendering makes React render again at once, and it ends there because the
  // distance is then 0. From center 1000 the wheel holds 900 to 1100; year 1060 changes nothing,
  // while 1061 moves the stretch to 961 to 1161.
  if (Math.abs(shown.year - center) > YEAR_REACH - YEAR_EDGE) setCenter(shown.year)
  const years = useMemo(() => yearsAround(center, calendar), [center, calendar])
  return (
    <CalendarWheel
      label={t('timeSystem.eras.year')}
      items={years}
      value={shown.year}
      getLabel={year => String(yearLabel(year, calendar))}
      changeOn="tick"
      onChange={shown.setYear}
      {...props}
    />
  )
}

/**
 * The items are absolute years, but the label is the number within the era that is counted in at
 * that year, so label and value can differ.
 */
const yearLabel = (year: number, calendar: Calendar) =>
  toDisplayYear(year, countedEra(findEra(year, calendar), calendar.settings), calendar.settings)

/** A date from an earlier calendar may lie in a year 0 that this one lacks; the wheel shows it too. */
function yearsAround(center: number, calendar: Calendar): number[] {
  // Around center 50 the stretch is -50 to 150, 201 years, or 200 without a year 0. Near a limit
  // of the calendar the list gets shorter; it is not shifted to keep its length.
  const { min, max } = calendarYearBounds(calendar)
  const hasYearZero = calendar.settings?.year_zero_exists || center === 0
  return Array.from(
    { length: 2 * YEAR_REACH + 1 },
    (_, index) => center - YEAR_REACH + index,
  ).filter(year => min <= year && year <= max && (year !== 0 || hasYearZero))
}
