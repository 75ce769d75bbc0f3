/*
 * Changes the elements that are selected on the map, and selects and reveals a stamp chosen from a
 * list. Ids come from the tool state and are checked against the document before deleting or
 * focusing, since a selected element may be gone.
 */
import type { Point } from '../geometry/points'
import { revealing } from '../geometry/view'
import {
  byId,
  changeElements,
  editLayer,
  type ReorderAction,
  removeElements,
  reorderLayerItem,
} from '../state/layer-edits'
import { withoutUndefined } from '../state/read-values'
import { cachedPins, type MapEditor } from './map-editor'
import { deletePin } from './pin-edits'
import { NOTHING_SELECTED, selectArt } from './tool-state'

export function flipSelectedStamps({ document, tools }: MapEditor, axis: 'flipX' | 'flipY'): void {
  // A flip is either `true` or absent, never `false`, so turning it off sets undefined and drops
  // the key.
  document.edit(
    changeElements('icons', tools.get().selectedStampIds, stamp =>
      withoutUndefined({ ...stamp, [axis]: stamp[axis] ? undefined : true }),
    ),
  )
}

/**
 * When the reordering yields nothing, the same array is returned.
 */
export const reorderElement = (layer: 'icons' | 'regions', id: string, action: ReorderAction) =>
  editLayer(layer, elements => reorderLayerItem(elements, id, action) ?? elements)

/** Returns whether anything was selected. Undo may have taken a selected element away. */
export function deleteSelection(editor: MapEditor): boolean {
  const { document, tools } = editor
  const { selectedRegionId, selectedPathId, selectedTextId, selectedPinId, selectedStampIds } =
    tools.get()
  const remove = (layer: Parameters<typeof removeElements>[0], ids: readonly (string | null)[]) => {
    // An id that is null or no longer in the layer matches nothing, so no empty edit is made and
    // the next kind gets its turn.
    if (!document.map.layers[layer].some(({ id }) => ids.includes(id))) return false
    document.edit(removeElements(layer, ids))
    tools.set({ ...NOTHING_SELECTED, roadDraft: null })
    return true
  }
  // One press deletes one kind: region, path, text, pin, then stamps.
  if (remove('regions', [selectedRegionId])) return true
  if (remove('paths', [selectedPathId]) || remove('text', [selectedTextId])) return true
  const pin = cachedPins(editor).find(({ id }) => id === selectedPinId)
  // The pin goes asynchronously, but the key already counts as used.
  if (pin) void deletePin(editor, pin.id)
  return pin !== undefined || remove('icons', selectedStampIds)
}

export function focusStampFromList(editor: MapEditor, id: string): void {
  const stamp = byId(editor.document.map.layers.icons, id)
  if (!stamp) return
  editor.tools.set(selectArt({ selectedStampIds: [id], spriteTab: 'edit' }))
  reveal(editor, stamp)
}

/** Brings a point of the map into view. */
export function reveal({ document, viewport }: MapEditor, point: Point): void {
  const view = revealing(document.map.view, point, viewport.get())
  // `revealing` returns the same object when the point is well in view, and then nothing is
  // stored.
  if (view !== document.map.view) document.setPreferences({ view })
}
