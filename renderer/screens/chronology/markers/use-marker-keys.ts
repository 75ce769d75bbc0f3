/*
 * Moves the keyboard focus between the timeline's markers. An arrow key sorts the dates of all
 * rows by centre, reveals the neighbour and marks it as called; once its marker is rendered it
 * takes the focus, and the focus handler then clears the call.
 */
import { type FocusEvent, type KeyboardEvent, useState } from 'react'
import type { LaidOutEvent } from '../layout/event-lanes'
import type { TimelineRow } from '../layout/vertical-layout'
import type { VisibleEvent } from '../view/visible-events'

const STEPS: Readonly<Record<string, 1 | -1>> = {
  ArrowRight: 1,
  ArrowDown: 1,
  ArrowLeft: -1,
  ArrowUp: -1,
}

export const dateIdOf = ({ event }: LaidOutEvent) => event.date.id

/** One marker is a tab stop. From there the arrow keys go from date to date, also to those out of view. */
export function useMarkerKeys(
  markers: readonly VisibleEvent[],
  rows: readonly TimelineRow[],
  reveal: (item: LaidOutEvent, row: TimelineRow) => void,
) {
  const [stop, setStop] = useState<{ dateId: number; isCalled: boolean }>()
  // If the remembered stop is no longer among the markers, the first one stands in, or Tab could
  // not reach the group.
  const isStopShown = markers.some(({ item }) => dateIdOf(item) === stop?.dateId)
  const first = markers[0] && dateIdOf(markers[0].item)

  const onKeyDown = (event: KeyboardEvent) => {
    const step = STEPS[event.key]
    if (!step || event.ctrlKey || event.metaKey || event.altKey) return
    event.preventDefault()
    event.stopPropagation()
    // flatMap builds a new array, so sorting in place leaves the rows untouched.
    const dates = rows
      .flatMap(row => row.events.map(item => ({ item, row })))
      .sort((a, b) => a.item.center - b.item.center)
    // Past either end there is no date at the index, and the stop stays where it is.
    const next = dates[dates.findIndex(({ item }) => dateIdOf(item) === stop?.dateId) + step]
    if (!next) return
    reveal(next.item, next.row)
    setStop({ dateId: dateIdOf(next.item), isCalled: true })
  }
  const onFocus = ({ target }: FocusEvent<HTMLElement>) =>
    setStop({ dateId: Number(target.dataset.dateId), isCalled: false })
  return {
    tabStop: isStopShown ? stop?.dateId : first,
    /** Takes the focus as soon as it is there. */
    calledId: stop?.isCalled ? stop.dateId : undefined,
    groupProps: { onKeyDown, onFocus },
  }
}
