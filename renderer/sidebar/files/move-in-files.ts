import type { ProjectFiles } from '@pages/foundation/data/project-files'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { groupFileTreeItems, keyOfItem } from './file-tree-items'

type MovedItem = Awaited<ReturnType<WindowApi['moveFileTreeItem']>>

/** The files with one item at its new place, numbered as the main process has numbered them. */
export function moveInFiles(files: ProjectFiles, moved: MovedItem): ProjectFiles {
  const { itemType, id, parentFolderId, index } = moved
  const movedKey = `${itemType}-${id}`
  const siblings = groupFileTreeItems(files).get(parentFolderId) ?? []
  const order = siblings
    .map(keyOfItem)
    .filter(key => key !== movedKey)
    .toSpliced(index, 0, movedKey)
  const positions = new Map(order.map((key, place) => [key, place + 1]))

  const inPlace = <Row extends { readonly id: number }>(
    key: string,
    row: Row,
    parent: Partial<Row>,
  ): Row => {
    const position = positions.get(key)
    return position ? { ...row, position, ...(key === movedKey && parent) } : row
  }
  return {
    ...files,
    folders: files.folders.map(folder =>
      inPlace(`folder-${folder.id}`, folder, { parent_folder_id: parentFolderId }),
    ),
    segments: files.segments.map(segment =>
      inPlace(`segment-${segment.id}`, segment, { folder_id: parentFolderId }),
    ),
  }
}
