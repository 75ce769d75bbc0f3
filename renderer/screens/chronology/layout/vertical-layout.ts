import { type DetailMode, type LaidOutEvent, layoutTimelineEvents } from './event-lanes'
import { CARD_HEIGHT, CARD_LANE_STEP, DOT_HEIGHT, DOT_LANE_STEP } from './measures'
import type { splitConceptRows } from './timeline-events'

export type TimelineRow = {
  /** Null for the main row. */
  readonly conceptId: number | null
  readonly events: readonly LaidOutEvent[]
  /** From the main axis down to this row's own. */
  readonly axisOffset: number
  /** The room above the row's axis. */
  readonly rowHeight: number
}

const ROW_PADDING = 24
const MIN_ROW_HEIGHT = 68
/** The ruler's labels hang below the main axis. */
const RULER_HEIGHT = 56

/** The top of the event's lane, relative to its axis. */
export function eventTop({ lane, dotOnly, event }: LaidOutEvent): number {
  const lift = lane * (dotOnly ? DOT_LANE_STEP : CARD_LANE_STEP)
  return event.belowAxis ? 60 + lift : -44 - lift
}

/** The edge of the lane that faces the axis. */
export const innerEdge = (item: LaidOutEvent) =>
  eventTop(item) + (item.event.belowAxis ? 0 : CARD_HEIGHT)

/** The event's dots and its bar lie between the lane and the axis. */
export const barTop = (item: LaidOutEvent) =>
  innerEdge(item) - (item.event.belowAxis ? DOT_HEIGHT : 0)

export const markerTop = (item: LaidOutEvent) => (item.dotOnly ? barTop(item) : eventTop(item))

function rowExtent(events: readonly LaidOutEvent[]) {
  let above = MIN_ROW_HEIGHT
  let below = RULER_HEIGHT
  for (const item of events) {
    above = Math.max(above, ROW_PADDING - eventTop(item))
    below = Math.max(below, eventTop(item) + CARD_HEIGHT + ROW_PADDING)
  }
  return { above, below }
}

/** Lays out the main row, and the concept rows one below the other under it. */
export function layoutRows(
  split: ReturnType<typeof splitConceptRows>,
  pixelsPerYear: number,
  mode: DetailMode,
) {
  const events = layoutTimelineEvents(split.main, pixelsPerYear, mode)
  const { above, below: mainBelow } = rowExtent(events)
  const rows: TimelineRow[] = [{ conceptId: null, events, axisOffset: 0, rowHeight: above }]
  let below = mainBelow
  for (const { conceptId, ...row } of split.rows) {
    const events = layoutTimelineEvents(row.events, pixelsPerYear, mode)
    const rowHeight = rowExtent(events).above
    below += rowHeight
    rows.push({ conceptId, events, axisOffset: below, rowHeight })
  }
  return { rows, above, below }
}

/** Where the main axis lies in the scrolled content, and how high that content is. */
export function timelineVerticalLayout(viewportHeight: number, above: number, below: number) {
  const axisY = Math.max(Math.round(viewportHeight / 2), above + ROW_PADDING)
  const contentHeight = Math.max(viewportHeight, axisY + Math.max(below + 80, viewportHeight / 4))
  return { axisY, contentHeight }
}
