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
export type MapView = {
  readonly zoom: number
  readonly panX: number
  readonly panY: number
  /** The writer has zoomed or moved the map; until then it is fitted to each window. */
  readonly isChosen?: boolean
}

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
  isChosen: true,
})

const viewShowing = (point: Point, at: Point, zoom: number): MapView => ({
  zoom,
  panX: at.x - point.x * zoom,
  panY: at.y - point.y * zoom,
  isChosen: true,
})

/** Keeps the map point under `screen` in its place. */
export const zoomedAt = (view: MapView, screen: Point, factor: number) =>
  viewShowing(toMap(screen, view), screen, clampZoom(view.zoom * factor))

/** The view that the writer has chosen, or the whole map when there is none or it shows nothing of the map. */
export function fitMapToViewport(view: MapView, map: Size, viewport: Size): MapView {
  const corners = [
    { x: 0, y: 0 },
    { x: map.width, y: map.height },
  ]
  const shown = boundsOf(corners.map(corner => toScreen(corner, view)))
  if (view.isChosen && boxesMeet(shown, grown(boxOf(viewport), -SEEN_MARGIN))) return view
  const room = grown(boxOf(viewport), -FIT_MARGIN)
  const zoom = clampZoom(Math.min(room.width / map.width, room.height / map.height))
  return { ...viewShowing(middleOf(boxOf(map)), middleOf(boxOf(viewport)), zoom), isChosen: false }
}

/** Centres a map point that lies outside the viewport or close to its edge. */
export const revealing = (view: MapView, point: Point, viewport: Size) =>
  boxHolds(grown(boxOf(viewport), -REVEAL_MARGIN), toScreen(point, view))
    ? view
    : viewShowing(point, middleOf(boxOf(viewport)), view.zoom)
