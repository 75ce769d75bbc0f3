/*
 * Renders one day of a month grid as a button, with its number, a stripe for seasons that start or
 * end on it, and small moon icons. Selection flags and markers become data attributes for styling,
 * while their texts go into the tooltip and the accessible name and description. Other button
 * props pass through to the element. The cell is never a tab stop by itself; the surrounding grid
 * moves the focus to it.
 */
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { Season } from '@shared/calendar/calendar'
import type { MonthGridCell } from '@shared/calendar/month-grid'
import type { ComponentProps } from 'react'
import { markerStripeStyle } from './marker-stripe'
import { MoonPhaseIcon } from './moon-phase-icon'
import type { DayMarkers } from './use-day-markers'

/**
 * The flags can hold together: the first day of a range is both `isStart` and `inRange`, and a
 * range of one day is `isEnd` as well.
 */
export type DaySelection = {
  readonly isSelected?: boolean
  readonly inRange?: boolean
  readonly isStart?: boolean
  readonly isEnd?: boolean
}

type TimelineDayCellProps = ComponentProps<'button'> &
  DaySelection & {
    readonly cell: MonthGridCell
    readonly markers?: DayMarkers
    /**
     * Limits the icons only. With 3 moons and a limit of 1, one icon shows with the badge "+2",
     * and the tooltip and label still name all three.
     */
    readonly maxMoonMarkers?: number
  }

/**
 * Gives each marker type a phase that the icon can draw. A half moon is drawn lit on the right,
 * since 0.25 counts as waxing.
 */
const MARKER_PHASES = { new: 0, half: 0.25, full: 0.5 }

/**
 * Gives undefined and not an empty string when there are no seasons, so that React leaves out the
 * data attributes made from it.
 */
const namesOf = (seasons: readonly Season[] = []) =>
  seasons.map(season => season.name).join(', ') || undefined

/**
 * The order of the button's attributes matters. Those before the spread of `props` are defaults
 * that a caller can replace; `tabIndex` and `aria-label` follow it, so a caller can neither add a
 * tab stop nor lose the moon names. `className` is taken out first in order to be merged.
 */
export function TimelineDayCell({
  cell,
  markers: { moons = [], seasons } = {},
  maxMoonMarkers = 1,
  isSelected,
  inRange,
  isStart,
  isEnd,
  className,
  children,
  ...props
}: TimelineDayCellProps) {
  const { t } = useTranslation()
  const moonText = moons
    .map(({ moonName, type }) => `${moonName}: ${t(`timeSystem.calendar.moonEvents.${type}`)}`)
    .join(', ')
  const [starts, ends] = [namesOf(seasons?.starts), namesOf(seasons?.ends)]
  // Either half can be undefined; filtering keeps a lone half free of a stray separator, and a day
  // without seasons ends up with an empty text.
  const seasonText = [
    starts && `${t('timeSystem.calendar.seasonStarts')}: ${starts}`,
    ends && `${t('timeSystem.calendar.seasonEnds')}: ${ends}`,
  ]
    .filter(Boolean)
    .join('. ')
  // A caller's own label replaces the default name, but the moons are still appended to it below.
  const name = props['aria-label'] ?? t('timeSystem.datePicker.dayLabel', { day: cell.day })
  return (
    // biome-ignore lint/a11y/useSemanticElements: the cell is the button; a table would double the elements
    <button
      type="button"
      role="gridcell"
      title={[moonText, seasonText].filter(Boolean).join('\n') || undefined}
      aria-selected={Boolean(isSelected || inRange || isStart || isEnd)}
      aria-disabled={props.disabled || undefined}
      aria-description={seasonText || undefined}
      data-season-starts={starts}
      data-season-ends={ends}
      data-outside={!cell.isCurrentMonth || undefined}
      data-selected={isSelected || undefined}
      data-in-range={inRange || undefined}
      data-start={isStart || undefined}
      data-end={isEnd || undefined}
      className={mergeClassNames('day-cell', className)}
      {...props}
      tabIndex={-1}
      aria-label={moonText ? `${name}, ${moonText}` : name}
    >
      {cell.day}
      {seasons && (
        <span
          className="day-season"
          style={markerStripeStyle([...seasons.ends, ...seasons.starts])}
        />
      )}
      {moons.length > 0 && (
        <span
          className="day-moons"
          data-badge={
            moons.length > maxMoonMarkers ? `+${moons.length - maxMoonMarkers}` : undefined
          }
        >
          {moons.slice(0, maxMoonMarkers).map(({ type, color }, index) => (
            <MoonPhaseIcon
              // biome-ignore lint/suspicious/noArrayIndexKey: moons may share a name, and the icons hold no state
              key={index}
              phase={MARKER_PHASES[type]}
              size={11}
              color={color || undefined}
            />
          ))}
        </span>
      )}
      {children}
    </button>
  )
}
