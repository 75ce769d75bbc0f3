import { updateMap } from './maps'

/**
 * A map's text holds its land as images. Sent in one message, those megabytes block the page for most
 * of a second, so they arrive in parts and are stored together.
 */
const partsByMap = new Map<number, string[]>()

/** The part with index 0 starts a new text. */
export function addMapTextPart(mapId: number, index: number, part: string): void {
  const earlier = partsByMap.get(mapId) ?? []
  partsByMap.set(mapId, [...earlier.slice(0, index), part])
}

/** Stores the parts as the map's text, unless one is missing. */
export function storeMapTextParts(mapId: number, length: number) {
  const text = partsByMap.get(mapId)?.join('')
  partsByMap.delete(mapId)
  if (text?.length !== length) throw new Error('The text of the map arrived incomplete')
  return updateMap(mapId, { editor_state: text })
}
