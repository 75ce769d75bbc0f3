/*
 * Exports the whole map as a PNG. It gathers the data for the picture in parallel, puts the
 * current concept names on the regions, derives the pin markers and passes all of it to
 * `renderMapExport`, whose data URL goes on to `saveMapPng`. If one of the requests fails, the
 * call rejects before anything is drawn.
 */
import { conceptsById, conceptsQueryOptions } from '@pages/foundation/data/concepts/concepts'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { QueryClient } from '@tanstack/react-query'
import type { MapDocument } from '../document/map-document'
import { pinMarkers } from '../drawing/draw-pins'
import { withConceptNames } from '../drawing/draw-regions'
import { renderMapExport } from '../drawing/render-map-export'

/** 6,000 pixels are 50 cm in print. */
const EXPORT_SIZE = { scale: 2, maxDimension: 6000 }

/** Asks where to save a PNG of the whole map. */
export async function exportMapImage(document: MapDocument, client: QueryClient): Promise<void> {
  const [baseImage, land, pins, rows, names, notes] = await Promise.all([
    document.baseImage,
    document.loadedLand(),
    window.api.getMapPins(document.id),
    client.fetchQuery(conceptsQueryOptions(document.projectId)),
    window.api.getCurrentNames(document.projectId),
    window.api.getNotesByProject(document.projectId),
  ])
  const concepts = conceptsById(rows)
  const state = withConceptNames(document.map, names.concept)
  const markers = pinMarkers(state, pins, { concepts, names, notes })
  // The picture is awaited while the argument is built, so `saveMapPng` is called only after
  // rendering has succeeded.
  const path = await window.api.saveMapPng({
    dataUrl: await renderMapExport({ state, baseImage, land, markers, ...EXPORT_SIZE }),
    defaultFileName: `${document.name || 'map'}-map.png`,
  })
  if (path) toast.success(translate('mapEditor.toasts.mapExported'))
}
