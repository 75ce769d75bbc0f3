import { mapIconCatalog, mapIconFamilyKey } from '@pages/features/maps/sprites/sprite-catalog'
import type { MapIconCategoryFilter } from '@pages/features/maps/sprites/sprite-categories'
import type { MapIconDefinition } from '@pages/features/maps/sprites/sprite-definition'
import { findNames } from '@shared/search/find-names'

/** The first of each family. The tray offers the others once one of them is chosen. */
export function oneOfEachFamily(sprites: readonly MapIconDefinition[]): MapIconDefinition[] {
  const seen = new Set<string>()
  return sprites.filter(sprite => {
    const family = mapIconFamilyKey(sprite)
    return !seen.has(family) && seen.add(family)
  })
}

export const familyOf = (sprite: MapIconDefinition) =>
  mapIconCatalog.filter(other => mapIconFamilyKey(other) === mapIconFamilyKey(sprite))

export function searchSprites(text: string, category: MapIconCategoryFilter): MapIconDefinition[] {
  const namesOf = ({ label, id, collection, pack, variant }: MapIconDefinition) =>
    [label, id, collection, pack, variant].filter(name => name !== undefined)
  const sprites = mapIconCatalog.filter(sprite => ['all', sprite.category].includes(category))
  return oneOfEachFamily(findNames(sprites, namesOf, text).shown)
}
