/*
 * Builds the query keys for map lists, maps and pins.
 */
import { type Id, keysUnder } from '../keys-under'

export const mapKeys = {
  maps: keysUnder<[projectId: Id]>('projectMaps'),
  map: keysUnder<[mapId: Id]>('map'),
  mapPins: keysUnder<[mapId: Id]>('mapPins'),
}
