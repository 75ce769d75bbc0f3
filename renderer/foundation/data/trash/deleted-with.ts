import type { DeletedItem } from './use-trash'

/** Where the trash records what a document or container lay in. */
const PLACES = {
  folder: { parent: 'parent_folder_id', content: 'segment', place: 'folder_id' },
  type: { parent: 'parent_type_id', content: 'concept', place: 'type_id' },
  // no tag holds others
  label: { parent: '', content: 'note', place: 'column_id' },
} as const

const isContainer = (type: DeletedItem['type']): type is keyof typeof PLACES => type in PLACES

/**
 * The segments that were thrown away with a folder, the concepts with a type, or the notes with the tag of
 * their column. Those that lay in the
 * trash before have another time.
 */
export function deletedWith(
  { id, type, deleted_at }: DeletedItem,
  items: readonly DeletedItem[],
): readonly DeletedItem[] {
  if (!isContainer(type)) return []
  const { parent, content, place } = PLACES[type]
  const together = items.filter(item => item.deleted_at === deleted_at)
  const containerIds = new Set<unknown>([id])
  // for each container, those in it are added behind it
  for (const containerId of containerIds) {
    for (const item of together) {
      if (item.type === type && item.meta?.[parent] === containerId) containerIds.add(item.id)
    }
  }
  return together.filter(item => item.type === content && containerIds.has(item.meta?.[place]))
}
