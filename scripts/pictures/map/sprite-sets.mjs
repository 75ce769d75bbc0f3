import { bridgesAndArenas } from './sets/bridges-and-arenas.mjs'
import { buildings } from './sets/buildings.mjs'
import { castles } from './sets/castles.mjs'
import { characters } from './sets/characters.mjs'
import { cities } from './sets/cities.mjs'
import { creatures } from './sets/creatures.mjs'
import { dungeons } from './sets/dungeons.mjs'
import { fantasyTowns } from './sets/fantasy-towns.mjs'
import { forests } from './sets/forests.mjs'
import { industry } from './sets/industry.mjs'
import { marks } from './sets/marks.mjs'
import { modernCities } from './sets/modern-cities.mjs'
import { mountains } from './sets/mountains.mjs'
import { nature } from './sets/nature.mjs'
import { plants } from './sets/plants.mjs'
import { portalsAndMarkers } from './sets/portals-and-markers.mjs'
import { props } from './sets/props.mjs'
import { rocks } from './sets/rocks.mjs'
import { sacredPlaces } from './sets/sacred-places.mjs'
import { temples } from './sets/temples.mjs'
import { towers } from './sets/towers.mjs'
import { townBuildings } from './sets/town-buildings.mjs'
import { vehicles } from './sets/vehicles.mjs'
import { villages } from './sets/villages.mjs'

/**
 * Every sprite by folder and file name, as `[label, draw]`. Maps store ids made of these names:
 * never rename or remove one. Sprites whose labels differ only in a final number are one family.
 */
export const spriteSets = {
  mountains,
  nature: { ...forests, ...plants, ...rocks, ...nature },
  settlements: { ...cities, ...villages, ...fantasyTowns, ...modernCities, ...portalsAndMarkers },
  buildings: {
    ...townBuildings,
    ...buildings,
    ...towers,
    ...bridgesAndArenas,
    ...castles,
    ...temples,
  },
  sacred: sacredPlaces,
  dungeons,
  industry,
  props,
  creatures,
  characters,
  vehicles,
  marks,
}
