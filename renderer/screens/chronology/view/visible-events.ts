/*
 * Picks the laid-out events that touch the viewport and gives them screen positions and colors.
 * Layout positions are relative to the scale's origin, so panning only shifts originX and the
 * lanes can be reused. Colors are worked out only for events that pass the filter, and are
 * remembered per event.
 */
import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { resolveConceptColor } from '@shared/colors/hex-color'
import type { LaidOutEvent } from '../layout/event-lanes'
import { CARD_HEIGHT } from '../layout/measures'
import type { TimelineEvent } from '../layout/timeline-events'
import type { TimelineScale } from '../layout/timeline-scale'
import { markerTop, type TimelineRow } from '../layout/vertical-layout'

/** An event that reaches into the viewport, with screen positions. */
export type VisibleEvent = {
  readonly item: LaidOutEvent
  readonly x: number
  readonly axisY: number
  readonly colors: readonly string[]
}

export function findVisibleEvents(
  rows: readonly TimelineRow[],
  scale: TimelineScale,
  mainAxisY: number,
  height: number,
  surface: string,
): VisibleEvent[] {
  const { originX, width } = scale
  return rows.flatMap(({ events, axisOffset }) => {
    const axisY = mainAxisY + axisOffset
    return events
      .filter(item => {
        // An event above the viewport stays until a full card height has left it, and one that
        // only touches an edge is dropped.
        const top = axisY + markerTop(item)
        return (
          originX + item.layoutRight > 0 &&
          originX + item.layoutLeft < width &&
          top > -CARD_HEIGHT &&
          top < height
        )
      })
      .map(item => ({
        item,
        x: originX + item.center,
        axisY,
        colors: eventColors(item.event, surface),
      }))
  })
}

/**
 * Keyed by the event object, so entries vanish with their events. One surface is kept per event:
 * another surface replaces the entry, and a changed concept color shows only once it comes in a
 * new event object.
 */
const knownColors = new WeakMap<TimelineEvent, { surface: string; colors: readonly string[] }>()

/** The colors of the event's concepts, or of its segments' folders, made readable on the surface. */
function eventColors(event: TimelineEvent, surface: string): readonly string[] {
  const known = knownColors.get(event)
  if (known?.surface === surface) return known.colors
  // Duplicates are removed after the adjustment, since two different colors can become the same
  // one on a surface. Colors for which colorForSurface gives nothing are left out.
  const readable = (colors: readonly (string | null | undefined)[]) => [
    ...new Set(colors.flatMap(color => colorForSurface(color, surface) ?? [])),
  ]
  const own = readable(
    event.belowAxis
      ? event.segments.map(segment => segment.folderColor || event.date.color)
      : event.concepts.map(concept => resolveConceptColor(concept.color, concept.type?.color)),
  )
  // The date's own color is the fallback when no concept or folder yields a usable one; the list
  // can still end up empty.
  const colors = own.length > 0 ? own : readable([event.date.color])
  knownColors.set(event, { surface, colors })
  return colors
}
