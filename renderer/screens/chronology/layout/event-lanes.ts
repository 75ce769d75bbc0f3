import { clamp } from '@shared/utils/clamp'
import { CARD_LANE_STEP, DOT_LANE_STEP, DOT_WIDTH, ROW_GAP } from './measures'
import { MinHeap } from './min-heap'
import type { TimelineEvent } from './timeline-events'

/** "overview" shows only pinned events as cards; "detail" cards are wider and show the date. */
export type DetailMode = 'overview' | 'compact' | 'detail'

/** Horizontal values are in px from the start of the first era row. */
export type LaidOutEvent = {
  readonly event: TimelineEvent
  readonly center: number
  /** The length of the event's range. */
  readonly span: number
  dotOnly: boolean
  cardWidth: number
  layoutLeft: number
  layoutRight: number
  /** 0 is nearest to the axis. */
  lane: number
}

const LAYOUT_MARGIN = 8
export const CROWDING_DISTANCE = 110

export const compactCardWidth = (label: string) => clamp(label.length * 7 + 8, 80, 144)
export const detailCardWidth = (label: string) => Math.max(80, label.length * 7 + 24)

/** Decides between cards and dots, and stacks what overlaps. Runs at every zoom step. */
export function layoutTimelineEvents(
  events: readonly TimelineEvent[],
  pixelsPerYear: number,
  mode: DetailMode,
): LaidOutEvent[] {
  return [false, true].flatMap(belowAxis => {
    const side = events
      .filter(event => event.belowAxis === belowAxis)
      .map(event => measure(event, pixelsPerYear))
    chooseMarkers(side, mode)
    side.sort(
      (a, b) =>
        a.layoutLeft - b.layoutLeft ||
        a.event.decimalYear - b.event.decimalYear ||
        a.event.date.id - b.event.date.id,
    )
    for (const cluster of clustersOf(side)) stackCluster(cluster)
    return side
  })
}

function measure(event: TimelineEvent, pixelsPerYear: number): LaidOutEvent {
  const start = event.renderYear * pixelsPerYear + event.eraRowIndex * ROW_GAP
  const span = event.renderEndYear * pixelsPerYear + event.endEraRowIndex * ROW_GAP - start
  return {
    event,
    center: start + span / 2,
    span,
    dotOnly: false,
    cardWidth: 0,
    layoutLeft: 0,
    layoutRight: 0,
    lane: 0,
  }
}

/** Events with the same center don't crowd each other; their nearest neighbors in the era row may. */
function chooseMarkers(side: readonly LaidOutEvent[], mode: DetailMode) {
  const sorted = side.toSorted(
    (a, b) => a.event.eraRowIndex - b.event.eraRowIndex || a.center - b.center,
  )
  const distance = (a: LaidOutEvent, b: LaidOutEvent | undefined) =>
    b?.event.eraRowIndex === a.event.eraRowIndex
      ? Math.abs(a.center - b.center)
      : Number.POSITIVE_INFINITY
  for (let first = 0, next = 0; first < sorted.length; first = next) {
    const item = sorted[first]!
    while (distance(item, sorted[next]) === 0) next += 1
    const isCrowded =
      Math.min(distance(item, sorted[first - 1]), distance(item, sorted[next])) < CROWDING_DISTANCE
    for (let at = first; at < next; at++)
      sizeMarker(sorted[at]!, mode === 'overview' || isCrowded, mode)
  }
}

function sizeMarker(item: LaidOutEvent, isCrowded: boolean, mode: DetailMode) {
  const cardWidth = mode === 'detail' ? detailCardWidth : compactCardWidth
  item.dotOnly = isCrowded && !item.event.isPinned
  item.cardWidth = item.dotOnly ? DOT_WIDTH : cardWidth(item.event.label)
  const reach = Math.max(item.cardWidth, item.span) / 2 + LAYOUT_MARGIN
  item.layoutLeft = item.center - reach
  item.layoutRight = item.center + reach
}

function clustersOf(sorted: readonly LaidOutEvent[]): LaidOutEvent[][] {
  const clusters: LaidOutEvent[][] = []
  let right = Number.NEGATIVE_INFINITY
  for (const item of sorted) {
    if (item.layoutLeft >= right) clusters.push([])
    clusters.at(-1)!.push(item)
    right = Math.max(right, item.layoutRight)
  }
  return clusters
}

/** Cards stack over the dots of their cluster. */
function stackCluster(cluster: readonly LaidOutEvent[]) {
  const dotLanes = assignLanes(
    cluster.filter(item => item.dotOnly),
    0,
  )
  assignLanes(
    cluster.filter(item => !item.dotOnly),
    Math.ceil((dotLanes * DOT_LANE_STEP) / CARD_LANE_STEP),
  )
}

/** Gives each event, from left to right, the lowest free lane. Returns how many lanes that took. */
function assignLanes(sorted: readonly LaidOutEvent[], firstLane: number): number {
  const active = new MinHeap<LaidOutEvent>(item => item.layoutRight)
  const free = new MinHeap<number>(lane => lane)
  let count = 0
  for (const item of sorted) {
    while ((active.peek()?.layoutRight ?? Number.POSITIVE_INFINITY) <= item.layoutLeft)
      free.push(active.pop()!.lane)
    item.lane = free.pop() ?? firstLane + count++
    active.push(item)
  }
  return count
}
