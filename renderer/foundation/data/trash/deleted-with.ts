import type { DeletedItem } from './use-trash'

/** What can hold items of a kind, and where the trash records which one did. */
const HOLDERS: Partial<Record<DeletedItem['type'], readonly [type: string, idKey: string]>> = {
  segment: ['folder', 'folder_id'],
  folder: ['folder', 'parent_folder_id'],
  concept: ['type', 'type_id'],
  type: ['type', 'parent_type_id'],
  note: ['label', 'column_id'],
}

/** What an item lay in, if that is among these: a folder, a type, or the tag of a column. */
export function holderOf(
  { type, meta }: DeletedItem,
  items: readonly DeletedItem[],
): DeletedItem | undefined {
  const [holderType, idKey = ''] = HOLDERS[type] ?? []
  return items.find(item => item.type === holderType && item.id === meta?.[idKey])
}

/**
 * The segments that were thrown away with a folder, the concepts with a type, or the notes with the tag of
 * their column. Those that lay in the trash before have another time.
 */
export function deletedWith(
  holder: DeletedItem,
  items: readonly DeletedItem[],
): readonly DeletedItem[] {
  const together = items.filter(item => item.deleted_at === holder.deleted_at)
  const found = new Set([holder])
  // for each holder, those in it are added behind it
  for (const each of found) {
    if (each.type !== holder.type) continue
    for (const item of together) if (holderOf(item, [each])) found.add(item)
  }
  return [...found].filter(({ type }) => type !== holder.type)
}
