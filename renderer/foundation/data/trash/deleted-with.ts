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
 * The segments that were thrown away with a folder, or with one inside it that lay in the trash before: all of
 * these folders come back together. A segment that was deleted by itself has another time than its folder.
 */
export function deletedWith(
  folder: DeletedItem,
  items: readonly DeletedItem[],
): readonly DeletedItem[] {
  const folders = new Set([folder])
  // those inside are added behind the ones that hold them
  for (const each of folders)
    for (const item of items)
      if (item.type === 'folder' && holderOf(item, [each])) folders.add(item)
  const holders = [...folders]
  return items.filter(
    item => item.type === 'segment' && holderOf(item, holders)?.deleted_at === item.deleted_at,
  )
}
