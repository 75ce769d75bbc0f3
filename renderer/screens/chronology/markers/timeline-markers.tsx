import { Popover, PopoverContent } from '@pages/foundation/kit/popover'
import type { Calendar } from '@shared/calendar/calendar'
import { useId, useState } from 'react'
import type { DetailMode } from '../layout/event-lanes'
import type { DateSource } from '../layout/timeline-events'
import { markerTop } from '../layout/vertical-layout'
import type { VisibleEvent } from '../view/visible-events'
import { eventDateText } from './event-date-text'
import { EventPreview } from './event-preview'
import { RemoveDateDialog } from './remove-date-dialog'

type TimelineMarkersProps = {
  readonly projectId: number
  readonly visible: readonly VisibleEvent[]
  readonly calendar: Calendar
  readonly mode: DetailMode
}

/** A thousand markers may be in view, so they are plain buttons that share one popover. */
export function TimelineMarkers({ projectId, visible, calendar, mode }: TimelineMarkersProps) {
  const ownId = useId()
  const [selection, setSelection] = useState<{ dateId: number; anchor: HTMLElement } | null>(null)
  const [removing, setRemoving] = useState<DateSource | null>(null)
  const selected = visible.find(({ item }) => item.event.date.id === selection?.dateId)
  if (selection && !selected) setSelection(null)

  function marker(shown: VisibleEvent) {
    const { item, x, axisY, colors } = shown
    const { date, label } = item.event
    const dateText = eventDateText(date, calendar)
    const isSelected = shown === selected
    return (
      <button
        key={date.id}
        type="button"
        className="timeline-marker"
        data-testid={`chronology-date-${date.id}`}
        data-dot-only={item.dotOnly || undefined}
        data-anchor-x={Math.round(x)}
        aria-label={`${label}, ${dateText}`}
        aria-expanded={isSelected}
        aria-controls={isSelected ? ownId : undefined}
        title={`${label} — ${dateText}`}
        style={{
          left: x - item.cardWidth / 2,
          top: axisY + markerTop(item),
          width: item.cardWidth,
          color: colors[0],
        }}
        onClick={event =>
          setSelection(isSelected ? null : { dateId: date.id, anchor: event.currentTarget })
        }
      >
        {!item.dotOnly && <span>{label} </span>}
        {!item.dotOnly && mode === 'detail' && <small>{dateText}</small>}
      </button>
    )
  }

  // A press on the selected marker is left to its own click, which would otherwise open it again.
  const close = (_open: boolean, { reason, event }: { reason: string; event: Event }) => {
    const isOnMarker =
      reason !== 'escape-key' && selection?.anchor.matches(':hover') && event.type !== 'keydown'
    if (!isOnMarker) setSelection(null)
  }

  return (
    <>
      {visible.map(marker)}
      {selection && selected && (
        <Popover open onOpenChange={close}>
          <PopoverContent
            id={ownId}
            aria-label={selected.item.event.label}
            anchor={selection.anchor}
            finalFocus={() => selection.anchor}
            side="right"
            sideOffset={6}
            className="w-64 gap-0 p-0"
          >
            <EventPreview
              {...{ projectId, calendar }}
              event={selected.item.event}
              onRemoveDate={source => {
                setSelection(null)
                setRemoving(source)
              }}
            />
          </PopoverContent>
        </Popover>
      )}
      {removing && <RemoveDateDialog source={removing} onClose={() => setRemoving(null)} />}
    </>
  )
}
