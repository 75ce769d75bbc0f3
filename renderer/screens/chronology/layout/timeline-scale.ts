import { clamp } from '@shared/utils/clamp'
import { type EraRow, eraRowRenderPosition, eraRowValueAt } from './era-rows'
import { CROWDING_DISTANCE, detailCardWidth } from './event-lanes'
import { ROW_GAP, SIDE_MARGIN } from './measures'
import type { PlacedEntry, TimelineEvent } from './timeline-events'

/**
 * Zoom 1 fits all rows into the viewport, and `start` is the year at its left: another width or a new date must not
 * lead the writer to another time.
 */
export type TimelineView = { readonly zoom: number; readonly start: number }

export type TimelineScale = ReturnType<typeof createScale>

const MIN_ZOOM_CEILING = 80

/** The pixels per year at which the two closest dates stand a full card apart; 0 with fewer than two. */
export function separatingScale(events: readonly TimelineEvent[]): number {
  const years = [...new Set(events.map(event => event.decimalYear))].sort((a, b) => a - b)
  const gap = years
    .slice(1)
    .reduce((least, year, index) => Math.min(least, year - years[index]!), Number.POSITIVE_INFINITY)
  const widest = events.reduce((most, event) => Math.max(most, detailCardWidth(event.label)), 0)
  // Short labels too must get beyond the distance at which neighbors turn into dots.
  return (Math.max(widest, CROWDING_DISTANCE) + 16) / gap
}

/** Converts between years and screen positions, and keeps a view within its limits. */
export function createScale(
  eraRows: readonly EraRow[],
  width: number,
  wanted: TimelineView,
  separating: number,
) {
  const years = eraRows.at(-1)?.renderEnd ?? 1
  const extraWidth = 2 * SIDE_MARGIN + ROW_GAP * (eraRows.length - 1)
  const base = Math.max(SIDE_MARGIN, width - extraWidth) / years
  const maxZoom = Math.max(MIN_ZOOM_CEILING, separating / base)
  const limitedStart = (zoom: number, start: number) => {
    const lastStart = years - (width - extraWidth) / (base * zoom)
    return clamp(start, 0, Math.max(0, lastStart))
  }
  const zoom = clamp(wanted.zoom, 1, maxZoom)
  const start = limitedStart(zoom, renderPositionOf(wanted.start, eraRows))
  const pixelsPerYear = base * zoom
  const offset = start * pixelsPerYear
  /** The screen position of the start of the first row. */
  const originX = SIDE_MARGIN - offset

  const screenX = (render: number, rowIndex: number) =>
    originX + render * pixelsPerYear + ROW_GAP * rowIndex
  const renderAt = (x: number, rowIndex: number) => (x - screenX(0, rowIndex)) / pixelsPerYear
  /** The first row that ends at or after `x`, else the last. */
  const rowIndexAt = (x: number) =>
    eraRows.findIndex(
      (row, index) => screenX(row.renderEnd, index) >= x || index === eraRows.length - 1,
    )
  const viewFrom = (nextZoom: number, nextStart: number): TimelineView => {
    const render = limitedStart(nextZoom, nextStart)
    const row = eraRows.find(({ renderEnd }) => render < renderEnd) ?? eraRows.at(-1)!
    return { zoom: nextZoom, start: eraRowValueAt(row, render) }
  }

  return {
    eraRows,
    width,
    zoom,
    /** The horizontal scroll in px. */
    offset,
    maxZoom,
    pixelsPerYear,
    originX,
    screenX,
    /** The absolute year at `x`, held within the row. */
    valueAt: (x: number, rowIndex: number) =>
      eraRowValueAt(eraRows[rowIndex]!, renderAt(x, rowIndex)),
    rowIndexAt,
    panned: (distance: number) => viewFrom(zoom, start + distance / pixelsPerYear),
    /** All dates, no nearer than they need to stand apart. */
    fitted(dates: readonly PlacedEntry[]): TimelineView {
      const first = dates[0]?.renderYear ?? 0
      const last = dates.reduce((latest, each) => Math.max(latest, each.renderEndYear), first)
      const next = clamp(Math.min(years / (last - first), separating / base), 1, maxZoom)
      return viewFrom(next, (first + last - years / next) / 2)
    },
    /** The time at `x` stays there. */
    zoomed(factor: number, x = width / 2): TimelineView {
      const index = rowIndexAt(x)
      const { renderStart, renderEnd } = eraRows[index]!
      const anchor = clamp(renderAt(x, index), renderStart, renderEnd)
      const next = clamp(zoom * factor, 1, maxZoom)
      return viewFrom(next, anchor + ((start - anchor) * zoom) / next)
    },
  }
}

function renderPositionOf(year: number, eraRows: readonly EraRow[]) {
  const row = eraRows.findLast(({ start }) => start <= year) ?? eraRows[0]
  return row ? eraRowRenderPosition(row, year) : 0
}
