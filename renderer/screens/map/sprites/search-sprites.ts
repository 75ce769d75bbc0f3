import { mapIconCatalog, mapIconFamilyKey } from '@pages/features/maps/sprites/sprite-catalog'
import type { MapIconCategoryFilter } from '@pages/features/maps/sprites/sprite-categories'
import type { MapIconDefinition } from '@pages/features/maps/sprites/sprite-definition'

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
  const query = text.trim().toLowerCase()
  const isNamed = ({ label, id, collection, pack, variant }: MapIconDefinition) =>
    [label, id, collection, pack, variant].some(name => name?.toLowerCase().includes(query))
  return oneOfEachFamily(
    mapIconCatalog.filter(sprite => ['all', sprite.category].includes(category) && isNamed(sprite)),
  )
}
