/*
 * Joins both sprite sources into one list and derives the lookups by id from it. Mountains come
 * first, which matches their place in the category order, so the sources must not be swapped.
 */
import { librarySprites } from './library-sprites'
import { mountainSprites } from './mountain-sprites'
import type { MapIconDefinition } from './sprite-definition'

/** Every sprite in library order. `scripts/draw-pictures.mjs` draws the pictures. */
export const mapIconCatalog: readonly MapIconDefinition[] = [...mountainSprites, ...librarySprites]

export const mapIconCatalogById: ReadonlyMap<string, MapIconDefinition> = new Map(
  mapIconCatalog.map(sprite => [sprite.id, sprite]),
)

export const knownMapIconIds: ReadonlySet<string> = new Set(mapIconCatalogById.keys())

/**
 * A sprite without a family is a group of its own under its id.
 */
export const mapIconFamilyKey = (sprite: MapIconDefinition) => sprite.family ?? sprite.id
