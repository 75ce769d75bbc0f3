/*
 * Decides what a press with the adjustment tool takes hold of, selects it, and returns the gesture
 * that moves it. `adjustArt` tries its targets in a fixed order and stops at the first hit, so the
 * order of its steps is the priority of what overlaps. `adjustRegion` does the same for regions
 * and falls back to panning.
 */
import { NOTHING_SELECTED, type ToolState } from '../../editing/tool-state'
import type { Point } from '../../geometry/points'
import { byId } from '../../state/layer-edits'
import { hitTestPath, hitTestRegion, hitTestStamp, hitTestTextLabel } from '../hit-tests'
import { hitTestStampHandles } from '../stamp-handles'
import type { Gesture, Pointer, Surface } from '../surface'
import { clickOrDrag, pan } from './pan'
import {
  marquee,
  moveLabel,
  moveLabelNode,
  movePathNode,
  moveRegionName,
  moveRegionNode,
  moveStamps,
  rotateStamp,
  scaleStamp,
} from './transforms'

/**
 * `selection` is spread last, so what it names survives the clearing.
 */
export const selectOnly = ({ tools }: Surface, selection: Partial<ToolState>) =>
  tools.set({ ...NOTHING_SELECTED, ...selection })

/** The adjustment tool on the art layer: handles of what is selected first, then from the top down. */
export function adjustArt(surface: Surface, point: Point): Gesture | undefined {
  // Read before `selectOnly` runs: the checks below need what was selected before this press.
  const { selectedStampIds, selectedTextId, selectedPathId } = surface.tools.get()
  const handle = handleAt(surface, point)
  if (handle?.kind === 'rotate') return rotateStamp(surface, handle.stamp, point)
  if (handle?.kind === 'scale') return scaleStamp(surface, handle.stamp, handle.corner, point)
  // A node of the selected road goes before labels and stamps. Other roads have to wait until both
  // have been tried.
  const onPath = hitTestPath(surface, point)
  const isOnPathNode = onPath !== undefined && onPath.nodeIndex >= 0
  if (isOnPathNode && onPath.path.id === selectedPathId) {
    return movePathNode(surface, onPath.path, onPath.nodeIndex)
  }

  const onLabel = hitTestTextLabel(surface, point)
  if (onLabel) {
    const { label, nodeIndex } = onLabel
    selectOnly(surface, { selectedTextId: label.id })
    // Only the nodes of a selected label show.
    const isOnNode = nodeIndex >= 0 && label.id === selectedTextId
    return isOnNode ? moveLabelNode(surface, label, nodeIndex) : moveLabel(surface, label, point)
  }

  // A handle hit that neither rotates nor scales still names the selected stamp, which then goes
  // before whatever `hitTestStamp` would find.
  const stamp = handle?.stamp ?? hitTestStamp(surface, point)
  if (stamp) {
    // With a and b selected, a press on b moves both; a press on c selects and moves c alone.
    const ids = selectedStampIds.includes(stamp.id) ? selectedStampIds : [stamp.id]
    selectOnly(surface, { selectedStampIds: ids })
    return moveStamps(surface, ids, point)
  }

  // A press on nothing clears the selection and starts a marquee. On a road, a node moves at once,
  // while a press between nodes just selects.
  selectOnly(surface, { selectedPathId: onPath?.path.id ?? null })
  if (!onPath) return marquee(surface, point)
  return isOnPathNode ? movePathNode(surface, onPath.path, onPath.nodeIndex) : undefined
}

/**
 * Handles exist while exactly one stamp is selected and stamps are visible. A selected id that is
 * no longer in the layer gives undefined too.
 */
function handleAt({ document, tools, sprites }: Surface, point: Point) {
  const { layers, view, display } = document.map
  const ids = tools.get().selectedStampIds
  const stamp = ids.length === 1 && display.visibility.sprites && byId(layers.icons, ids[0])
  const hit = stamp && hitTestStampHandles(point, stamp, sprites.sizeOf(stamp), view.zoom)
  return stamp && hit ? { ...hit, stamp } : undefined
}

/** The adjustment tool on the interactive layer. */
export function adjustRegion(surface: Surface, press: Pointer): Gesture {
  const hit = hitTestRegion(surface, press.map)
  // Node editing goes on when another region is pressed, and ends with a press beside them all.
  const regionNodeEditing = hit !== undefined && surface.tools.get().regionNodeEditing
  selectOnly(surface, { selectedRegionId: hit?.region.id ?? null, regionNodeEditing })
  if (hit && hit.nodeIndex >= 0) return moveRegionNode(surface, hit.region.id, hit.nodeIndex)
  if (hit?.name) return moveRegionName(surface, hit.name, press.map)
  return clickOrDrag(press, pan(surface, press))
}
