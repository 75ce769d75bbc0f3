import { stampBounds } from '../drawing/draw-stamps'
import { type Box, unionOf } from '../geometry/points'
import type { MapEditorState } from '../state/map-state'

/**
 * What must be redrawn between two states: `'all'`, a box of the map, or nothing. Dragging one stamp
 * among thousands redraws only its surroundings. The land reports its own changes.
 */
export function changedArea(before: MapEditorState, after: MapEditorState): Box | 'all' | null {
  const isRestSame =
    before.canvas === after.canvas &&
    before.display === after.display &&
    (['text', 'paths', 'regions'] as const).every(
      name => before.layers[name] === after.layers[name],
    )
  if (!isRestSame) return 'all'
  if (before.layers.icons === after.layers.icons) return null
  const [old, current] = [new Set(before.layers.icons), new Set(after.layers.icons)]
  const changed = [
    ...before.layers.icons.filter(stamp => !current.has(stamp)),
    ...after.layers.icons.filter(stamp => !old.has(stamp)),
  ]
  // The same stamps in another order
  return changed.length === 0 ? 'all' : unionOf(changed.map(stampBounds))
}
