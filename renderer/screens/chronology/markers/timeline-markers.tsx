import { useSettledValue } from '@pages/foundation/data/use-settled-value'
import { Popover, PopoverContent } from '@pages/foundation/kit/popups/popover'
import type { Calendar } from '@shared/calendar/calendar'
import { useState } from 'react'
import type { DetailMode, LaidOutEvent } from '../layout/event-lanes'
import type { DateSource } from '../layout/timeline-events'
import type { TimelineRow } from '../layout/vertical-layout'
import type { VisibleEvent } from '../view/visible-events'
import { EventPreview } from './event-preview'
import { RemoveDateDialog } from './remove-date-dialog'
import { type MarkerSelection, TimelineEventMarker } from './timeline-event-marker'
import { dateIdOf, useMarkerKeys } from './use-marker-keys'

/** At the edge of the window it would move to the other end of its bar. */
const IN_VIEW = { align: 'shift', fallbackAxisSide: 'none' } as const

const CROWD = 200
const REST_MS = 120

type TimelineMarkersProps = {
  readonly projectId: number
  readonly visible: readonly VisibleEvent[]
  readonly calendar: Calendar
  readonly mode: DetailMode
  readonly rows: readonly TimelineRow[]
  readonly onReveal: (item: LaidOutEvent, row: TimelineRow) => void
}

/** A thousand markers may be in view, so they are plain buttons that share one popover. */
export function TimelineMarkers({ projectId, visible, calendar, ...props }: TimelineMarkersProps) {
  const markers = useMarkedEvents(visible)
  const { tabStop, calledId, groupProps } = useMarkerKeys(markers, props.rows, props.onReveal)
  const [selection, setSelection] = useState<MarkerSelection | null>(null)
  const [removing, setRemoving] = useState<DateSource | null>(null)
  const selected = visible.find(({ item }) => dateIdOf(item) === selection?.dateId)
  if (selection && !selected) setSelection(null)

  // Clicking the selected marker closes the popover itself; closing it here as well would open it again.
  const close = (_open: boolean, { reason, event }: { reason: string; event: Event }) => {
    const isOnMarker =
      reason !== 'escape-key' && selection?.anchor.matches(':hover') && event.type !== 'keydown'
    if (!isOnMarker) setSelection(null)
  }

  return (
    <>
      <div className="contents" {...groupProps}>
        {markers.map(shown => {
          const id = dateIdOf(shown.item)
          return (
            <TimelineEventMarker
              key={id}
              {...{ shown, calendar }}
              showsDate={props.mode === 'detail' && !shown.item.dotOnly}
              isTabStop={id === tabStop}
              takesFocus={id === calledId}
              isSelected={id === selection?.dateId}
              onSelect={setSelection}
            />
          )
        })}
      </div>
      {selection && selected && (
        <Popover open onOpenChange={close}>
          <PopoverContent
            aria-label={selected.item.event.label}
            anchor={selection.anchor}
            sideOffset={6}
            {...(selection.pressedAt === undefined
              ? { side: 'right' }
              : { align: 'start', alignOffset: selection.pressedAt, collisionAvoidance: IN_VIEW })}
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

/**
 * Moving hundreds of buttons takes many frames. Those of dots are invisible, so they only move when panning and
 * zooming have ended; cards always move at once.
 */
function useMarkedEvents(visible: readonly VisibleEvent[]): readonly VisibleEvent[] {
  const settled = useSettledValue(visible, REST_MS)
  if (visible.length < CROWD) return visible
  const cards = visible.filter(({ item }) => !item.dotOnly)
  const cardIds = new Set(cards.map(({ item }) => dateIdOf(item)))
  return [...cards, ...settled.filter(({ item }) => item.dotOnly && !cardIds.has(dateIdOf(item)))]
}
