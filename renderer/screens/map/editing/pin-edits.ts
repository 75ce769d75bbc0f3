/*
 * Places, moves and deletes the pins of a map through `window.api`, each time inside
 * `document.changePins`, with failures going to `reportAs`. Placing also selects the new pin and
 * may prepare an offer to relate its concept to that of the region around it. The offer is kept in
 * the tool state as `pendingRelationship`.
 */
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { MapPin, PinTarget } from '@shared/maps/map-pin'
import { reportAs } from '../document/report-map-failure'
import { noteLabel } from '../drawing/draw-pins'
import { clampedTo, type Point, type Size } from '../geometry/points'
import { toMap } from '../geometry/view'
import { regionAtPoint } from '../state/regions'
import { cachedConcepts, cachedNames, type MapEditor } from './map-editor'
import { NOTHING_SELECTED } from './tool-state'

/**
 * Pins are stored as shares of the canvas, written with six decimals: x 500 on a canvas 2000 wide
 * becomes '0.250000'. Clamping first keeps both shares between 0 and 1, even for a point dragged
 * off the map.
 */
function positionOf(point: Point, canvas: Size) {
  const { x, y } = clampedTo(point, canvas)
  return { x: (x / canvas.width).toFixed(6), y: (y / canvas.height).toFixed(6) }
}

export async function placePin(editor: MapEditor, point: Point): Promise<MapPin | undefined> {
  const { document, tools, settings } = editor
  const target = settings.get().pinTarget
  if (!target) {
    toast.error(translate('mapEditor.toasts.chooseConceptOrNoteFirst'))
    return
  }
  const placement = { map_id: document.id, ...target, ...positionOf(point, document.map.canvas) }
  // The label is fetched inside the callback, so a note that cannot be read rejects it before a
  // pin is created.
  const pin = await document
    .changePins(async () =>
      window.api.createMapPin({ ...placement, label: await labelOf(editor, target) }),
    )
    .catch(reportAs('mapEditor.toasts.placePinFailed'))
  if (!pin) return
  // Has to come before the selection is replaced, because it reads `selectedRegionId`, which
  // `NOTHING_SELECTED` clears.
  const pendingRelationship = await relationshipToOffer(editor, target, point)
  tools.set({ ...NOTHING_SELECTED, selectedPinId: pin.id, pendingRelationship })
  return pin
}

/** Without a pointer: in the middle of what is shown, from where the arrow keys move the pin. */
export async function placePinInMiddle(editor: MapEditor): Promise<void> {
  const { document, tools, viewport } = editor
  const { width, height } = viewport.get()
  const pin = await placePin(editor, toMap({ x: width / 2, y: height / 2 }, document.map.view))
  // Set after the pin exists, as its id is not known earlier.
  if (pin) tools.set({ pinToFocus: pin.id })
}

/** A concept's pin has no label of its own, and so follows when the concept is renamed. */
async function labelOf(editor: MapEditor, { pin_type, ref_id }: PinTarget) {
  if (pin_type === 'concept') return null
  const note = await window.api.getNoteById(ref_id)
  return noteLabel({ id: ref_id, content: note?.content ?? null }, cachedNames(editor))
}

/** For a concept pinned inside the region of another, unless the two are related. */
async function relationshipToOffer(
  editor: MapEditor,
  { pin_type, ref_id }: PinTarget,
  point: Point,
) {
  const { regions } = editor.document.map.layers
  const region = regionAtPoint(regions, point, editor.tools.get().selectedRegionId)
  const concepts = cachedConcepts(editor)
  // A region without a concept looks up id 0; the region edits treat a `conceptId` of 0 as none,
  // too.
  const source = concepts.get(region?.conceptId ?? 0)?.concepts
  const target = pin_type === 'concept' ? concepts.get(ref_id)?.concepts : undefined
  if (!source || !target || source === target) return null
  // If the lookup fails, `known` is null and no offer is made, since the two might already be
  // related.
  const known = await window.api.getConceptRelationships(source.id).catch(() => null)
  const isTarget = ({ type, id }: DocumentOwner) => type === 'concept' && id === target.id
  // A relationship counts in either direction, so both of its ends are compared with the target.
  if (!known || known.some(each => isTarget(each.source) || isTarget(each.target))) return null
  return {
    sourceConceptId: source.id,
    sourceLabel: source.name || region?.label || translate('mapEditor.labels.region'),
    targetConceptId: target.id,
    targetLabel: target.name,
  }
}

export const movePin = ({ document }: MapEditor, id: number, point: Point) =>
  document
    .changePins(() => window.api.updateMapPin({ id, ...positionOf(point, document.map.canvas) }))
    .catch(reportAs('mapEditor.toasts.movePinFailed'))

export function deletePin({ document, tools }: MapEditor, id: number) {
  const onDeleted = (count: number) => {
    // Runs after the deletion has succeeded; a failed one leaves the selection and the preview as
    // they were.
    tools.set({ selectedPinId: null, pinPreview: null })
    const description = count > 0 ? translate('deleted.toast.notesLeft', { count }) : undefined
    toast.success(translate('mapEditor.toasts.pinDeleted'), { description })
  }
  // With the handlers side by side, an error thrown in `onDeleted` is not reported as a failed
  // deletion.
  return document
    .changePins(() => window.api.deleteMapPin(id))
    .then(onDeleted, reportAs('mapEditor.toasts.deletePinFailed'))
}
