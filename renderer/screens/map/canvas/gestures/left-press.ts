/*
 * Turns a press of the left button into an edit or a gesture, depending on the tool and the layer.
 * A pin waiting for a new place comes first, then pins under the pointer, then the tool itself.
 * Dragged pins live in the surface's marks while they move and are stored at the release.
 */
import type { MapPin } from '@shared/maps/map-pin'
import { movePin, placePin } from '../../editing/pin-edits'
import { clampedTo } from '../../geometry/points'
import { hitTestPin } from '../hit-tests'
import { type Gesture, isOnMap, type Pointer, type Surface } from '../surface'
import { adjustArt, adjustRegion, selectOnly } from './adjust'
import { clickOrDrag, pan } from './pan'
import { addRegionPoint, addRoadPoint, placeLabel } from './placing'
import { erase, paintTerrain, sprayStamps } from './strokes'

/** Does what the tool does. Returns the gesture that follows, if any. */
export function handleLeftPress(surface: Surface, press: Pointer): Gesture | undefined {
  const { selectedTool: tool, activeMapLayer, relocatingPinId } = surface.tools.get()
  // A press beside the map leaves the pin waiting and is handled like any other press.
  if (relocatingPinId !== null && isOnMap(surface, press.map)) {
    surface.tools.set({ relocatingPinId: null })
    return void movePin(surface, relocatingPinId, press.map)
  }
  // With the drawing tools a pin does not catch the press, so one can draw across it.
  const pin = ['pan', 'stampSelect', 'pin'].includes(tool) && hitTestPin(surface, press.screen)
  if (pin) return pressPin(surface, pin, press)
  if (tool === 'stampSelect') {
    return activeMapLayer === 'art' ? adjustArt(surface, press.map) : adjustRegion(surface, press)
  }
  // Beside the map the drawing tools pan, so the cases below can count on a place on the map.
  if (tool === 'pan' || !isOnMap(surface, press.map)) return pan(surface, press)

  // Roads, regions and pins are done with the press itself; the other tools return a gesture that
  // continues.
  switch (tool) {
    case 'brush':
      return paintTerrain(surface, press)
    case 'eraser':
      return erase(surface, press)
    case 'icon':
      return sprayStamps(surface, press)
    case 'road':
      return void addRoadPoint(surface, press.map)
    case 'text':
      return placeLabel(surface, press.map)
    case 'region':
      return void addRegionPoint(surface, press.map)
    case 'pin':
      return void placePin(surface, press.map)
  }
}

/** A tap shows the pin's preview. Only the interactive layer selects and drags pins. */
function pressPin(surface: Surface, pin: MapPin, press: Pointer): Gesture {
  const { selectedTool, activeMapLayer } = surface.tools.get()
  const isEditable = activeMapLayer === 'regions' && selectedTool !== 'pan'
  if (isEditable) selectOnly(surface, { selectedPinId: pin.id })
  return clickOrDrag(
    press,
    isEditable ? dragPin(surface, pin) : pan(surface, press),
    ({ client }) => surface.tools.set({ pinPreview: { pin, anchor: client } }),
  )
}

/** The pin stays at the pointer until the move is stored, or has failed. */
export const dragPin = (surface: Surface, { id }: MapPin) => ({
  // Nothing is stored while the pin moves. Its position is held within the canvas.
  move: ({ map }: Pick<Pointer, 'map'>) =>
    surface.marks.set({ draggedPin: { id, ...clampedTo(map, surface.document.map.canvas) } }),
  release: async ({ map }: Pick<Pointer, 'map'>) => {
    const { draggedPin } = surface.marks.get()
    await movePin(surface, id, map)
    // Each move sets a new object. If the mark is no longer the one seen at the release, the pin
    // has been moved again meanwhile, and the newer position must stay.
    if (surface.marks.get().draggedPin === draggedPin) surface.marks.set({ draggedPin: null })
  },
})
