import type { DeletedItem } from '@pages/foundation/data/trash/use-trash'

/** The segments that were thrown away with a folder. Those that lay in the trash before have another time. */
export function segmentsDeletedWith(
  folder: DeletedItem,
  items: readonly DeletedItem[],
): readonly DeletedItem[] {
  const together = items.filter(({ deleted_at }) => deleted_at === folder.deleted_at)
  const folderIds = new Set<unknown>([folder.id])
  // for each folder, the folders in it are added behind it
  for (const id of folderIds) {
    for (const { type, id: below, meta } of together) {
      if (type === 'folder' && meta?.parent_folder_id === id) folderIds.add(below)
    }
  }
  return together.filter(({ type, meta }) => type === 'segment' && folderIds.has(meta?.folder_id))
}
