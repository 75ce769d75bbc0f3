import { updateMap } from './maps'

let latest: { readonly mapId: number; readonly pieces: readonly string[] } | undefined

/**
 * Stores a map's text from its pieces. A number stands for the piece that had this place when the map
 * was last stored. Returns null, and stores nothing, if such a piece is not known any more.
 */
export function storeMapText(mapId: number, pieces: readonly (string | number)[], length: number) {
  const known = latest?.mapId === mapId ? latest.pieces : []
  const texts = pieces.map(piece => (typeof piece === 'string' ? piece : known[piece]))
  const text = texts.join('')
  if (text.length !== length) return null
  const row = updateMap(mapId, { editor_state: text })
  latest = { mapId, pieces: texts as string[] }
  return row
}
