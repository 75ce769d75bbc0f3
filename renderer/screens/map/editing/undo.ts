import { undoReported } from '@pages/foundation/kit/popups/undo-by-key'
import { byId } from '../state/layer-edits'
import type { MapEditor } from './map-editor'

/** Takes back the last point of a region or road that is not in the map yet, or else the map's last change. */
export function undo({ document, tools }: MapEditor): void {
  const { regionDraftPoints: points, roadDraft } = tools.get()
  if (points.length > 0) tools.set({ regionDraftPoints: points.slice(0, -1) })
  else if (roadDraft && !byId(document.map.layers.paths, roadDraft.pathId)) {
    tools.set({ roadDraft: null })
  } else if (!undoReported()) void document.undo()
}
