import type { SqliteConnection } from '@main/db/open-database'
import { type Row, readIdsByUuid } from './table-rows'

export const GALLERIES = [
  { table: 'concept_images', column: 'concept_id', owner: 'concept' },
  { table: 'segment_images', column: 'segment_id', owner: 'segment' },
] as const

/** By row id. */
export function findNewPictures(base: SqliteConnection, changed: SqliteConnection): Set<number> {
  const known = readIdsByUuid(base, 'images')
  const held = [...readIdsByUuid(changed, 'images')]
  return new Set(held.flatMap(([uuid, id]) => (known.has(uuid) ? [] : id)))
}

/** Tells whether a row is a picture that was added since, or its place in a gallery. A merge carries both. */
export function createPictureCheck(base: SqliteConnection, changed: SqliteConnection) {
  const added = findNewPictures(base, changed)
  return (table: string, { id, image_id }: Row) =>
    table === 'images'
      ? added.has(Number(id))
      : GALLERIES.some(gallery => gallery.table === table) && added.has(Number(image_id))
}
