import type { LandImagePieces } from '../land/land-encoder'
import type { MapEditorState } from './map-state'

const NO_LAND = '"landMask":null,"landColorMap":null'

/**
 * A map as the JSON text that is stored, in pieces. The images of its land, megabytes of a large map,
 * are pieces of their own, so that moving a sprite does not send them again.
 */
export function mapTextPieces(
  state: MapEditorState,
  painted: LandImagePieces | null,
): readonly string[] {
  const { landMask, landColorMap } = state.layers
  const layers = { ...state.layers, landMask: null, landColorMap: null }
  const text = JSON.stringify({ ...state, layers })
  // The last one: earlier layers are kept as they were stored, and may hold anything.
  const at = text.lastIndexOf(NO_LAND)
  const images = painted
    ? ['"landMask":"', ...painted.landMask, '","landColorMap":"', ...painted.landColorMap, '"']
    : ['"landMask":', JSON.stringify(landMask), ',"landColorMap":', JSON.stringify(landColorMap)]
  return [text.slice(0, at), ...images, text.slice(at + NO_LAND.length)]
}
