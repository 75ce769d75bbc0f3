/*
 * Puts a map on an element and ties its parts together. The stage comes first, then the surface
 * that the gestures and the renderer share, then the renderer, the size measuring and the pointer
 * listening. What it returns lets the component redraw and nudge pins, and take everything down
 * again.
 */
import type { MapPin } from '@shared/maps/map-pin'
import { Store } from '../document/store'
import { SpritePictures } from '../drawing/sprite-pictures'
import type { MapEditor } from '../editing/map-editor'
import type { Point } from '../geometry/points'
import { fitMapToViewport } from '../geometry/view'
import { loadLandTextures } from '../land/land-fill'
import { nudgePin, storeNudgedPin } from './gestures/nudge-pin'
import { MapRenderer } from './map-renderer'
import { listenForPointer } from './pointer-input'
import { Stage } from './stage'
import { NO_MARKS, type Surface } from './surface'

/** Draws the editor's map inside the element and lets the pointer edit it. */
export function mountCanvas(
  element: HTMLElement,
  editor: MapEditor,
  onStampPlaced: Surface['onStampPlaced'],
) {
  const stage = new Stage(element)
  const surface: Surface = {
    ...editor,
    marks: new Store(NO_MARKS),
    sprites: new SpritePictures(),
    measurer: stage.overlay,
    // Surface and renderer need each other. These functions look up `renderer` when called, which
    // works because no stroke can begin before it is assigned below.
    showDabs: (stroke, dabs) => renderer.showDabs(stroke, dabs),
    finishStroke: stroke => renderer.finishStroke(stroke),
    onStampPlaced,
  }
  const renderer = new MapRenderer(surface, stage)
  const stopMeasuring = followSize(element, editor)
  const stopListening = listenForPointer(element, surface)
  void loadLandTextures()
  return {
    redrawPins: renderer.redrawOverlay,
    /** By an offset in screen pixels. */
    nudgePin: (pin: MapPin, offset: Point) => nudgePin(surface, pin, offset),
    storeNudgedPin: (pin: MapPin) => storeNudgedPin(surface, pin),
    // Input and measuring end before the renderer and the stage they work with.
    unmount: () => {
      stopListening()
      stopMeasuring()
      renderer.stop()
      stage.remove()
    },
  }
}

/** Also fits the map, until the writer has chosen a view. */
function followSize(element: HTMLElement, { document, viewport }: MapEditor): () => void {
  let isFitted = false
  const measure = () => {
    // An element without a size counts as 1 by 1, so the viewport is never zero.
    const size = { width: element.clientWidth || 1, height: element.clientHeight || 1 }
    const { width, height } = viewport.get()
    if (size.width !== width || size.height !== height) viewport.set(size)
    // The first usable size is fitted even when the view was chosen earlier; later sizes are
    // fitted just while it is not chosen.
    const isShown = isFitted && document.map.view.isChosen
    // A hidden element leaves `isFitted` false, so the fitting waits until it has a real size.
    if (isShown || size.width <= 1 || size.height <= 1) return
    isFitted = true
    document.fitView(fitMapToViewport(document.map.view, document.map.canvas, size))
  }
  const observer = new ResizeObserver(measure)
  observer.observe(element)
  // Measures at once, since the observer reports later.
  measure()
  return () => observer.disconnect()
}
