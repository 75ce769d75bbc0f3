import type { Calendar } from '@shared/calendar/calendar'
import { clamp } from '@shared/utils/clamp'
import { type MouseEvent, memo, useEffect, useRef } from 'react'
import { barTop, markerTop } from '../layout/vertical-layout'
import type { VisibleEvent } from '../view/visible-events'
import { eventDateText } from './event-date-text'

export type MarkerSelection = {
  readonly dateId: number
  readonly anchor: HTMLElement
  /** Where a bar was pressed, in px from its start: it may be as long as the window. */
  readonly pressedAt?: number
}

type TimelineEventMarkerProps = {
  readonly shown: VisibleEvent
  readonly calendar: Calendar
  readonly showsDate: boolean
  readonly isTabStop: boolean
  readonly takesFocus: boolean
  readonly isSelected: boolean
  readonly onSelect: (selection: MarkerSelection | null) => void
}

/** Half of an end dot, and some room for a hand. */
const BAR_END = 6

/** A card with the event's label, or an empty button over what the canvas draws: a dot, or the bar of a range. */
export const TimelineEventMarker = memo((props: TimelineEventMarkerProps) => {
  const { shown, isSelected, onSelect } = props
  const { item, x, axisY, colors } = shown
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (props.takesFocus) button.current!.focus({ preventScroll: true })
  }, [props.takesFocus])
  const { date, label } = item.event
  const dateText = eventDateText(date, props.calendar)
  // an end may lie billions of px away
  const endOfBar = (side: 1 | -1) =>
    clamp(x + side * (item.span / 2 + BAR_END), -BAR_END, window.innerWidth)
  const bar = item.span > 0 && {
    left: endOfBar(-1),
    top: axisY + barTop(item),
    width: endOfBar(1) - endOfBar(-1),
  }
  const select = (anchor: HTMLElement, pressedAt?: number) =>
    onSelect(isSelected ? null : { dateId: date.id, anchor, pressedAt })
  const selectBar = ({ currentTarget, clientX, detail }: MouseEvent<HTMLElement>) =>
    select(currentTarget, detail ? clientX - currentTarget.getBoundingClientRect().left : undefined)
  const shared = {
    type: 'button',
    className: 'timeline-marker',
    title: `${label} — ${dateText}`,
    'data-date-id': date.id,
  } as const
  return (
    <>
      {bar && !item.dotOnly && (
        <button
          {...shared}
          tabIndex={-1}
          aria-hidden
          data-dot-only
          style={{ ...bar, color: colors[0] }}
          onClick={selectBar}
        />
      )}
      <button
        {...shared}
        ref={button}
        tabIndex={props.isTabStop ? 0 : -1}
        data-testid={`chronology-date-${date.id}`}
        data-dot-only={item.dotOnly || undefined}
        data-anchor-x={Math.round(x)}
        aria-label={`${label}, ${dateText}`}
        aria-haspopup="dialog"
        aria-expanded={isSelected}
        style={{
          left: x - item.cardWidth / 2,
          top: axisY + markerTop(item),
          width: item.cardWidth,
          ...(item.dotOnly && bar),
          color: colors[0],
        }}
        onClick={bar && item.dotOnly ? selectBar : event => select(event.currentTarget)}
      >
        {!item.dotOnly && <span>{label} </span>}
        {props.showsDate && <small>{dateText}</small>}
      </button>
    </>
  )
})
