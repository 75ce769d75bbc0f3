import { clamp } from '@shared/utils/clamp'
import {
  boundsOf,
  boxesMeet,
  boxHolds,
  boxOf,
  grown,
  middleOf,
  type Point,
  type Size,
} from './points'

/** screen = map × zoom + pan */
export type MapView = { readonly zoom: number; readonly panX: number; readonly panY: number }

/** The view of a map that has not been fitted to the window yet. */
export const UNPLACED_VIEW: MapView = { zoom: 1, panX: 0, panY: 0 }

const FIT_MARGIN = 40
const REVEAL_MARGIN = 80
/** A strip of the map narrower than this at the window's edge is not noticed. */
const SEEN_MARGIN = 24

export const clampZoom = (zoom: number) => clamp(zoom, 0.05, 8)

export const toScreen = ({ x, y }: Point, { zoom, panX, panY }: MapView): Point => ({
  x: x * zoom + panX,
  y: y * zoom + panY,
})

export const toMap = ({ x, y }: Point, { zoom, panX, panY }: MapView): Point => ({
  x: (x - panX) / zoom,
  y: (y - panY) / zoom,
})

export const pannedBy = ({ zoom, panX, panY }: MapView, { x, y }: Point): MapView => ({
  zoom,
  panX: panX + x,
  panY: panY + y,
})

const viewShowing = (point: Point, at: Point, zoom: number): MapView => ({
  zoom,
  panX: at.x - point.x * zoom,
  panY: at.y - point.y * zoom,
})

/** Keeps the map point under `screen` in its place. */
export const zoomedAt = (view: MapView, screen: Point, factor: number) =>
  viewShowing(toMap(screen, view), screen, clampZoom(view.zoom * factor))

/** The stored view, or the whole map when that view is unplaced or shows none of it. */
export function fitMapToViewport(view: MapView, map: Size, viewport: Size): MapView {
  const corners = [
    { x: 0, y: 0 },
    { x: map.width, y: map.height },
  ]
  const shown = boundsOf(corners.map(corner => toScreen(corner, view)))
  const isUnplaced = view.zoom === 1 && view.panX === 0 && view.panY === 0
  if (boxesMeet(shown, grown(boxOf(viewport), -SEEN_MARGIN)) && !isUnplaced) return view
  const room = grown(boxOf(viewport), -FIT_MARGIN)
  const zoom = clampZoom(Math.min(room.width / map.width, room.height / map.height))
  return viewShowing(middleOf(boxOf(map)), middleOf(boxOf(viewport)), zoom)
}

/** Centres a map point that lies outside the viewport or close to its edge. */
export const revealing = (view: MapView, point: Point, viewport: Size) =>
  boxHolds(grown(boxOf(viewport), -REVEAL_MARGIN), toScreen(point, view))
    ? view
    : viewShowing(point, middleOf(boxOf(viewport)), view.zoom)
