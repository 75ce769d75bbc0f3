/*
 * Handles a press of the right button, which edits the nodes of labels, roads and regions. Each
 * edit function returns a gesture if it has dealt with the press, or undefined to let the next one
 * try. When none has, the press pans or opens a pin's menu.
 */
import { intoFrame, type Point } from '../../geometry/points'
import { closed, nearestOnPolyline } from '../../geometry/polygons'
import { byId, patchElements } from '../../state/layer-edits'
import { hitTestPath, hitTestPin, hitTestRegion, hitTestTextLabel } from '../hit-tests'
import { DRAG, type Gesture, type Pointer, type Surface } from '../surface'
import { selectOnly } from './adjust'
import { clickOrDrag, pan } from './pan'
import { moveRegionNode } from './transforms'

/** In screen pixels. */
const CURVE_REACH = 10
/**
 * Does nothing, but is not undefined, so the press counts as dealt with and neither pans nor opens
 * a menu.
 */
const HANDLED: Gesture = {}

/** Removes or inserts a node. Elsewhere a drag pans, and a click on a pin opens its menu. */
export function handleRightPress(surface: Surface, press: Pointer): Gesture {
  const onNodes =
    surface.tools.get().activeMapLayer === 'art'
      ? (editLabelNodes(surface, press.map) ?? editPathNodes(surface, press.map))
      : editRegionNodes(surface, press)
  if (onNodes) return onNodes
  const pin = hitTestPin(surface, press.screen)
  return clickOrDrag(press, pan(surface, press), ({ client }) => {
    if (pin) surface.tools.set({ pinContextMenu: { pin, anchor: client }, pinPreview: null })
  })
}

/**
 * At the minimum the same nodes come back: of three road nodes one can go, of two none.
 */
const withoutNode = (nodes: readonly Point[], index: number, minimum: number) =>
  nodes.length > minimum ? nodes.toSpliced(index, 1) : nodes

function editLabelNodes(surface: Surface, point: Point): Gesture | undefined {
  const { document, tools } = surface
  const setCurve = (id: string, curve: readonly Point[]) => {
    document.edit(patchElements('text', [id], { curve }))
    selectOnly(surface, { selectedTextId: id })
    return HANDLED
  }
  const hit = hitTestTextLabel(surface, point)
  if (hit && hit.nodeIndex >= 0 && hit.label.curve.length > 2) {
    return setCurve(hit.label.id, hit.label.curve.toSpliced(hit.nodeIndex, 1))
  }
  const label = byId(document.map.layers.text, tools.get().selectedTextId)
  if (!label) return
  // The curve is in the label's frame, so the pointer has to be brought into it before measuring.
  const nearest = nearestOnPolyline(label.curve, intoFrame(point, label))
  if (nearest.distance > CURVE_REACH / document.map.view.zoom) return
  // `nearest.index` is the node before the nearest stretch, so the new one goes right after it. It
  // lies on the curve itself, whereas a road takes the pressed point.
  return setCurve(label.id, label.curve.toSpliced(nearest.index + 1, 0, nearest.point))
}

function editPathNodes(surface: Surface, point: Point): Gesture | undefined {
  const { selectedTool } = surface.tools.get()
  const hit = ['road', 'stampSelect'].includes(selectedTool) && hitTestPath(surface, point)
  if (!hit) return
  const { id, points: nodes } = hit.path
  const points =
    hit.nodeIndex >= 0
      ? withoutNode(nodes, hit.nodeIndex, 2)
      : nodes.toSpliced(nearestOnPolyline(nodes, point).index + 1, 0, point)
  selectOnly(surface, { selectedPathId: id })
  surface.document.edit(patchElements('paths', [id], { points }))
  return HANDLED
}

/** A new node follows the pointer until the release, in the same undo step. */
function editRegionNodes(surface: Surface, { map: point }: Pointer): Gesture | undefined {
  const { selectedTool, regionNodeEditing } = surface.tools.get()
  const hit = selectedTool === 'stampSelect' && regionNodeEditing && hitTestRegion(surface, point)
  if (!hit) return
  const { id, points: nodes } = hit.region
  // `DRAG` lets the moves that follow join this edit in one undo step.
  const setNodes = (points: readonly Point[]) =>
    surface.document.edit(patchElements('regions', [id], { points }), DRAG)
  selectOnly(surface, { selectedRegionId: id, regionNodeEditing })
  if (hit.nodeIndex >= 0) {
    setNodes(withoutNode(nodes, hit.nodeIndex, 3))
    return HANDLED
  }
  // A name is no edge: the region stays selected, and the press goes on to pins and panning.
  if (hit.name) return
  // `closed` adds the edge from the last node back to the first. On that edge of a triangle the
  // index is 2 + 1, which appends the node.
  const index = nearestOnPolyline(closed(nodes), point).index + 1
  setNodes(nodes.toSpliced(index, 0, point))
  return moveRegionNode(surface, id, index)
}
