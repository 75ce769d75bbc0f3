import type { Store } from '../document/store'
import { type PinMarker, pinMarkers } from '../drawing/draw-pins'
import { withConceptNames } from '../drawing/draw-regions'
import { placeRegionNames, type RegionName } from '../drawing/region-names'
import type { SpritePictures } from '../drawing/sprite-pictures'
import type { Measurer } from '../drawing/text-layout'
import {
  cachedConcepts,
  cachedNames,
  cachedNotes,
  cachedPins,
  type MapEditor,
} from '../editing/map-editor'
import { type Box, boxHolds, boxOf, type Point } from '../geometry/points'
import type { Dab, Stroke } from '../land/land'

/** What the pointer shows for the moment. Never saved. */
export type PointerMarks = Readonly<{
  /** Where the next point of a road or region would go. */
  draftPoint: Point | null
  hoveredRegionId: string | null
  marquee: Box | null
  draggedPin: (Point & { readonly id: number }) | null
}>

export const NO_MARKS: PointerMarks = {
  draftPoint: null,
  hoveredRegionId: null,
  marquee: null,
  draggedPin: null,
}

/** The editor, and what gestures need of the canvas. */
export type Surface = MapEditor &
  Readonly<{
    marks: Store<PointerMarks>
    sprites: SpritePictures
    measurer: Measurer
    /** Shows new dabs of a stroke at once, long before the land is redrawn. */
    showDabs: (stroke: Stroke, dabs: readonly Dab[]) => void
    finishStroke: (stroke: Stroke) => void
    onStampPlaced: (iconId: string) => void
  }>

/** A pointer's position in the window, on the canvas and on the map. */
export type Pointer = Readonly<{ client: Point; screen: Point; map: Point; pressure: number }>

/** What a press starts. Its edits become one undo step at the release. */
export type Gesture = Readonly<{
  move?: (pointer: Pointer) => void
  release?: (pointer: Pointer) => void
}>

/** The name under which a gesture's edits are joined. */
export const DRAG = 'drag'

export const isOnMap = ({ document }: MapEditor, point: Point) =>
  boxHolds(boxOf(document.map.canvas), point)

/** The visible pins, a dragged one at the pointer. */
export function markersOf(surface: Surface): PinMarker[] {
  const { draggedPin } = surface.marks.get()
  return pinMarkers(surface.document.map, cachedPins(surface), {
    concepts: cachedConcepts(surface),
    names: cachedNames(surface),
    notes: cachedNotes(surface),
  }).map(marker =>
    marker.pin.id === draggedPin?.id ? { ...marker, x: draggedPin.x, y: draggedPin.y } : marker,
  )
}

/** The names of regions as they are shown among the pins. */
export function regionNamesOf(surface: Surface, markers = markersOf(surface)): RegionName[] {
  const { document, marks, measurer } = surface
  return placeRegionNames(measurer, {
    state: withConceptNames(document.map, cachedNames(surface).concept),
    markers,
    pixel: 1 / document.map.view.zoom,
    hoveredId: marks.get().hoveredRegionId,
  })
}
