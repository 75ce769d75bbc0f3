/*
 * Turns a press and the moves after it into painted terrain, erased elements or a trail of stamps.
 * The exported functions read the settings once, at the press, and hand a step to `stroke`, which
 * decides at which moves the step runs. Erasing and spraying edit the document in the step itself.
 * Terrain painting instead gathers its dabs in one `Stroke`, shows them as they come and hands the
 * whole over on release.
 */
import { resolvePreviewTints } from '@pages/features/maps/sprites/preview-tints'
import { mapIconCatalogById } from '@pages/features/maps/sprites/sprite-catalog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { pathThrough } from '../../drawing/canvases'
import { smoothed } from '../../geometry/curves'
import { boxAround, minus, type Point, squaredDistance } from '../../geometry/points'
import { nearestOnPolyline } from '../../geometry/polygons'
import { dabCentres, roughBrushPolygon } from '../../land/brush-dabs'
import type { Stroke } from '../../land/land'
import { fillStyleOf } from '../../land/land-fill'
import { addElement, editLayer } from '../../state/layer-edits'
import { readTints } from '../../state/read-elements'
import { withoutUndefined } from '../../state/read-values'
import { DRAG, type Gesture, isOnMap, type Pointer, type Surface } from '../surface'
import { panBy } from './pan'

/** In map pixels, whatever the stamp's size. */
const STAMP_SPACING = 96

/**
 * `previous` is the point of the last step, not of the last pointer event; at the press it is the
 * press point itself.
 */
type Step = (pointer: Pointer, previous: Point) => void

/** Runs `step` at the press and after every `spacing` map pixels. Off the map, it pans instead. */
function stroke(surface: Surface, press: Pointer, spacing: number, step: Step): Gesture {
  // Stays put until a step runs, so short moves add up. With a spacing of 96, a move of 50 gives
  // 2500 < 9216 and does nothing; another 50 in the same direction gives 10000 and runs the step.
  let lastPoint = press.map
  let lastScreen = press.screen
  step(press, press.map)
  return {
    move: pointer => {
      if (!isOnMap(surface, pointer.map)) panBy(surface, minus(pointer.screen, lastScreen))
      else if (squaredDistance(pointer.map, lastPoint) >= spacing ** 2) {
        step(pointer, lastPoint)
        lastPoint = pointer.map
      }
      // Kept up to date on the map too. Otherwise the first pan after leaving the map would jump
      // by the whole way since the press.
      lastScreen = pointer.screen
    },
  }
}

/** Paints nothing until the stored land is there: the stroke would replace it. */
export function paintTerrain(surface: Surface, press: Pointer): Gesture | undefined {
  const { style, tooling } = surface.document.map
  const { brushSize, landFill } = surface.settings.get()
  // `null` is a valid fill, used in every mode but 'add'. `undefined` means that there is no fill
  // to paint with, and stops the stroke below.
  const fill = tooling.terrainBrushMode === 'add' ? fillStyleOf(landFill) : null
  if (!surface.document.land || fill === undefined) {
    const isLost = surface.document.get().storedLand === 'unreadable'
    toast.error(translate(isLost ? 'mapTools.landUnreadable' : 'mapTools.landLoading'))
    return
  }
  const painted: Stroke = { dabs: [], fill }
  const painting = stroke(surface, press, 1, ({ map, pressure }, previous) => {
    // Pressure below 0.5 counts as 0.5. A brush of 20 at pressure 0.2 gives a radius of 10; a
    // brush of 6 would give 3 and is raised to 4.
    const radius = Math.max(4, brushSize * Math.max(0.5, pressure))
    const dabs = dabCentres(previous, map, radius).map(centre => ({
      outline: pathThrough(roughBrushPolygon(centre, radius, style.terrainRoughness), true),
      bounds: boxAround(centre, radius * (1 + 0.4 * style.terrainRoughness) + 1),
    }))
    // The same `Stroke` object grows through the gesture, while `showDabs` gets just the new dabs
    // to draw.
    painted.dabs.push(...dabs)
    surface.showDabs(painted, dabs)
  })
  return { ...painting, release: () => surface.finishStroke(painted) }
}

/**
 * Removes roads or stamps within reach of the dabs, depending on the target. Paths of another kind
 * than 'road' stay.
 */
export function erase(surface: Surface, press: Pointer): Gesture {
  const { brushSize, eraserTarget, eraserIconId } = surface.settings.get()
  return stroke(surface, press, 1, ({ map, pressure }, previous) => {
    // Twice as wide as the terrain brush: a brush of 20 at full pressure reaches 40 map pixels,
    // and a tiny one still 8.
    const radius = Math.max(8, 2 * brushSize * Math.max(0.5, pressure))
    // A quick stroke must not jump over anything between two pointer events.
    const centres = dabCentres(previous, map, radius)
    const isReached = (line: readonly Point[]) =>
      centres.some(centre => nearestOnPolyline(line, centre).distance <= radius)
    const erasePaths = editLayer('paths', paths =>
      paths.filter(({ kind, points }) => kind !== 'road' || !isReached(smoothed(points))),
    )
    // With an icon chosen for the eraser, stamps of other icons are kept. A stamp counts by its
    // centre alone, given as a line from the point to itself because `isReached` takes a line.
    const eraseStamps = editLayer('icons', stamps =>
      stamps.filter(
        stamp => (eraserIconId && stamp.iconId !== eraserIconId) || !isReached([stamp, stamp]),
      ),
    )
    surface.document.edit(eraserTarget === 'path' ? erasePaths : eraseStamps, DRAG)
  })
}

/**
 * Places one stamp at the press and one at each further step. Sprite, scale and tints are settled
 * at the press, so a whole trail looks alike.
 */
export function sprayStamps(surface: Surface, press: Pointer): Gesture | undefined {
  const { selectedIconId, iconStampScale: scale, iconStampTints } = surface.settings.get()
  const sprite = mapIconCatalogById.get(selectedIconId ?? '')
  if (!sprite) return void toast.error(translate('mapTools.chooseSpriteFirst'))
  const tintHexes = readTints(resolvePreviewTints(sprite, { stampTintPreviews: iconStampTints }))
  return stroke(surface, press, STAMP_SPACING, ({ map }) => {
    const stamp = { id: crypto.randomUUID(), iconId: sprite.id, ...map, scale, rotation: 0 }
    surface.document.edit(addElement('icons', withoutUndefined({ ...stamp, tintHexes })), DRAG)
    surface.onStampPlaced(sprite.id)
  })
}
