import { clamp } from '@shared/utils/clamp'
import { type EraRow, eraRowValueAt } from './era-rows'
import { CROWDING_DISTANCE, detailCardWidth } from './event-lanes'
import { ROW_GAP, SIDE_MARGIN } from './measures'
import type { TimelineEvent } from './timeline-events'

/**
 * Zoom 1 fits all rows into the viewport. `start` is the share of their time that lies to the left of it: a wider or
 * narrower viewport shows the same years.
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
  const fittedWidth = Math.max(SIDE_MARGIN, width - extraWidth)
  const base = fittedWidth / years
  const maxZoom = Math.max(MIN_ZOOM_CEILING, separating / base)
  const limited = (view: TimelineView): TimelineView => {
    const zoom = clamp(view.zoom, 1, maxZoom)
    const lastStart = 1 - (width - extraWidth) / (fittedWidth * zoom)
    return { zoom, start: clamp(view.start, 0, Math.max(0, lastStart)) }
  }
  const { zoom, start } = limited(wanted)
  const pixelsPerYear = base * zoom
  const rowsWidth = fittedWidth * zoom
  const offset = start * rowsWidth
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
    panned: (distance: number) => limited({ zoom, start: start + distance / rowsWidth }),
    /** The time at `x` stays there. */
    zoomed(factor: number, x = width / 2): TimelineView {
      const index = rowIndexAt(x)
      const { renderStart, renderEnd } = eraRows[index]!
      const anchor = clamp(renderAt(x, index), renderStart, renderEnd) / years
      const next = clamp(zoom * factor, 1, maxZoom)
      return limited({ zoom: next, start: anchor + ((start - anchor) * zoom) / next })
    },
  }
}
