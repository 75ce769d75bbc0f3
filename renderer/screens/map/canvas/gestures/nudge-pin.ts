/*
 * Moves a pin in steps by borrowing the drag gesture: each nudge is a move that changes the marks,
 * and storing is its release.
 */
import type { MapPin } from '@shared/maps/map-pin'
import { reveal } from '../../editing/selection-edits'
import { type Point, plus } from '../../geometry/points'
import { markersOf, type Surface } from '../surface'
import { dragPin } from './left-press'

/** Shows the pin further on; keys repeat too fast to store each step. */
export function nudgePin(surface: Surface, pin: MapPin, offset: Point): void {
  const marker = markersOf(surface).find(marker => marker.pin.id === pin.id)
  if (!marker) return
  const { zoom } = surface.document.map.view
  // Offsets are in screen pixels: at zoom 2, a step of 10 is 5 on the map.
  const map = plus(marker, { x: offset.x / zoom, y: offset.y / zoom })
  dragPin(surface, pin).move({ map })
  reveal(surface, map)
}

export function storeNudgedPin(surface: Surface, pin: MapPin): void {
  const { draggedPin } = surface.marks.get()
  // Without a nudge of this very pin there is nothing to store.
  if (draggedPin?.id === pin.id) void dragPin(surface, pin).release({ map: draggedPin })
}
