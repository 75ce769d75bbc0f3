/*
 * Creates regions from the finished draft, ties them to concepts and renders a picture of a region
 * for its concept. Each edit goes into the document first, and the picture follows in the
 * background, found by the region's id. A picture that fails is reported but does not take the
 * edit back.
 */
import { saveRegionConceptImage } from '@pages/foundation/data/maps/maps'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { reportAs } from '../document/report-map-failure'
import { renderMapExport } from '../drawing/render-map-export'
import { addElement, byId, changeElements } from '../state/layer-edits'
import type { MapRegion } from '../state/map-state'
import { applyRegionPatch, createRegionRecord } from '../state/regions'
import { cachedConcepts, type MapEditor } from './map-editor'
import { NOTHING_SELECTED, noRegionDraft } from './tool-state'

const REGION_IMAGE_SIZE = { scale: 2, maxDimension: 1600 }

export type NamedConcept = { readonly id: number; readonly name: string }

/** Turns the closed draft into a region of this concept. */
export function saveNewRegion(editor: MapEditor, concept: NamedConcept): void {
  const { regionDraftPoints: points, regionDraftColor: color } = editor.tools.get()
  // Fewer than three points enclose no area, so the draft stays as it is.
  if (points.length < 3) return
  const region = createRegionRecord(points, color, concept.id, concept.name)
  // The edit must precede `createRegionImage`, which looks the region up in the document and does
  // nothing if it is missing.
  editor.document.edit(addElement('regions', region))
  editor.tools.set({ ...noRegionDraft(), ...NOTHING_SELECTED, selectedRegionId: region.id })
  createRegionImage(editor, region.id).catch(reportAs('mapEditor.toasts.createRegionImageFailed'))
}

/**
 * Builds a change without applying it; the caller hands it to `document.edit`.
 */
export const patchRegion = (id: string, patch: Partial<MapRegion>) =>
  changeElements('regions', [id], region => applyRegionPatch(region, patch))

/** The label follows the concept. */
export function assignRegionConcept(editor: MapEditor, id: string, concept?: NamedConcept): void {
  // Without a concept both fields are set to undefined, and the image step below then ends early.
  editor.document.edit(patchRegion(id, { conceptId: concept?.id, label: concept?.name }))
  createRegionImage(editor, id).catch(reportAs('mapEditor.toasts.createRegionImageFailed'))
}

export async function refreshRegionImage(editor: MapEditor, region: MapRegion): Promise<void> {
  // Checked here because `createRegionImage` returns quietly without a concept, which would show
  // the success toast for a picture never made.
  if (!region.conceptId) {
    return void toast.error(translate('mapEditor.toasts.chooseConceptForRegionImage'))
  }
  await createRegionImage(editor, region.id).then(
    () => toast.success(translate('mapEditor.toasts.regionImageRefreshed')),
    reportAs('mapEditor.toasts.refreshRegionImageFailed'),
  )
}

async function createRegionImage(editor: MapEditor, regionId: string): Promise<void> {
  const { document, client } = editor
  // Map and region are read together before anything is awaited, so that the picture does not mix
  // two moments.
  const state = document.map
  const region = byId(state.layers.regions, regionId)
  if (!region?.conceptId) return
  const mapName = document.name || translate('common.shared.cartography')
  // The concept's current name wins over the label stored with the region; an empty name falls
  // through to the next choice.
  const label =
    cachedConcepts(editor).get(region.conceptId)?.concepts.name ||
    region.label ||
    translate('mapEditor.labels.region')
  const [baseImage, land] = await Promise.all([document.baseImage, document.loadedLand()])
  await saveRegionConceptImage(client, {
    projectId: document.projectId,
    conceptId: region.conceptId,
    fileName: `map-region-${document.id}-${region.id}.png`,
    name: `${mapName} - ${label}`,
    dataUrl: await renderMapExport({ state, baseImage, land, region, ...REGION_IMAGE_SIZE }),
  })
}
