import type { ProjectFiles } from '@pages/foundation/data/files/project-files'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { isSameTreeItem } from '@shared/tree/drop-slot'
import { sortItems } from '@shared/tree/tree-order'

export type MovedItem = Awaited<ReturnType<WindowApi['moveFileTreeItem']>>

/** What lies in a folder, or at the top level, in its order. */
export function siblingsIn({ folders, segments }: ProjectFiles, parentId: number | null) {
  const inFolders = folders
    .filter(folder => folder.parent_folder_id === parentId && folder.folder_type === 'segment')
    .map(folder => toSibling('folder', folder))
  const inSegments = segments
    .filter(segment => segment.folder_id === parentId)
    .map(segment => toSibling('segment', segment))
  return sortItems([...inFolders, ...inSegments], 'folder')
}

const toSibling = (
  itemType: MovedItem['itemType'],
  { id, name, position, created_at, updated_at }: ProjectFiles['folders' | 'segments'][number],
) => ({ itemType, id, name, position, created_at, updated_at })

/**
 * The files with one item moved. Its old and new siblings are numbered as in the main process, since the next save of
 * one of them returns its number.
 */
export function moveInFiles(files: ProjectFiles, moved: MovedItem): ProjectFiles {
  const { itemType, id, parentFolderId, index } = moved
  const leftId =
    itemType === 'folder'
      ? files.folders.find(folder => folder.id === id)?.parent_folder_id
      : files.segments.find(segment => segment.id === id)?.folder_id
  const othersIn = (parentId: number | null): Pick<MovedItem, 'itemType' | 'id'>[] =>
    siblingsIn(files, parentId).filter(sibling => !isSameTreeItem(sibling, moved))
  const lists = [othersIn(parentFolderId).toSpliced(index, 0, moved)]
  if (leftId !== parentFolderId) lists.push(othersIn(leftId ?? null))

  const positions = { folder: new Map<number, number>(), segment: new Map<number, number>() }
  for (const list of lists) {
    for (const [at, item] of list.entries()) positions[item.itemType].set(item.id, at + 1)
  }
  const inPlace = <Row extends { readonly id: number; readonly position: number | null }>(
    type: MovedItem['itemType'],
    row: Row,
    parent: Partial<Row>,
  ): Row => {
    const position = positions[type].get(row.id) ?? row.position
    if (type === itemType && row.id === id) return { ...row, position, ...parent }
    return position === row.position ? row : { ...row, position }
  }
  return {
    ...files,
    folders: files.folders.map(row => inPlace('folder', row, { parent_folder_id: parentFolderId })),
    segments: files.segments.map(row => inPlace('segment', row, { folder_id: parentFolderId })),
  }
}
