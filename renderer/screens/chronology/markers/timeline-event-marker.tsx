import type { Calendar } from '@shared/calendar/calendar'
import { memo, useEffect, useRef } from 'react'
import { markerTop } from '../layout/vertical-layout'
import type { VisibleEvent } from '../view/visible-events'
import { eventDateText } from './event-date-text'

export type MarkerSelection = { readonly dateId: number; readonly anchor: HTMLElement }

type TimelineEventMarkerProps = {
  readonly shown: VisibleEvent
  readonly calendar: Calendar
  readonly showsDate: boolean
  readonly isTabStop: boolean
  readonly takesFocus: boolean
  readonly isSelected: boolean
  readonly onSelect: (selection: MarkerSelection | null) => void
}

/** A card with the event's label, or an empty button over the dot that the canvas draws. */
export const TimelineEventMarker = memo((props: TimelineEventMarkerProps) => {
  const { shown, isSelected, onSelect } = props
  const { item, x, axisY, colors } = shown
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (props.takesFocus) button.current!.focus({ preventScroll: true })
  }, [props.takesFocus])
  const { date, label } = item.event
  const dateText = eventDateText(date, props.calendar)
  return (
    <button
      ref={button}
      type="button"
      tabIndex={props.isTabStop ? 0 : -1}
      className="timeline-marker"
      data-date-id={date.id}
      data-testid={`chronology-date-${date.id}`}
      data-dot-only={item.dotOnly || undefined}
      data-anchor-x={Math.round(x)}
      aria-label={`${label}, ${dateText}`}
      aria-haspopup="dialog"
      aria-expanded={isSelected}
      title={`${label} — ${dateText}`}
      style={{
        left: x - item.cardWidth / 2,
        top: axisY + markerTop(item),
        width: item.cardWidth,
        color: colors[0],
      }}
      onClick={event =>
        onSelect(isSelected ? null : { dateId: date.id, anchor: event.currentTarget })
      }
    >
      {!item.dotOnly && <span>{label} </span>}
      {props.showsDate && <small>{dateText}</small>}
    </button>
  )
})
