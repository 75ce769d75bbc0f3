import type { ProjectFiles, SlimSegment } from '@pages/foundation/data/project-files'
import { groupPairs } from '@shared/group-pairs'
import { sortItems } from '@shared/tree/tree-order'

type FolderRecord = ProjectFiles['folders'][number]

export type FolderItem = FolderRecord & { readonly itemType: 'folder' }
export type SegmentItem = SlimSegment & { readonly itemType: 'segment' }
export type FileTreeItem = FolderItem | SegmentItem

export type TreeFiles = {
  readonly folders: readonly FolderRecord[]
  readonly segments: readonly SlimSegment[]
}

export const keyOfItem = ({ itemType, id }: FileTreeItem) => `${itemType}-${id}`
export const pathOfItem = ({ itemType, id }: FileTreeItem) => `/${itemType}s/${id}`

const segmentItems = new WeakMap<SlimSegment, SegmentItem>()

/** One item for one record, so that the row of an unchanged segment need not be drawn again. */
export function toFileTreeSegmentItem(segment: SlimSegment): SegmentItem {
  const known = segmentItems.get(segment)
  if (known) return known
  const item = { ...segment, itemType: 'segment' } as const
  segmentItems.set(segment, item)
  return item
}

export type FileTreeChildren = ReadonlyMap<number | null, readonly FileTreeItem[]>

/** The children of each folder in their order; null stands for the top level. */
export function groupFileTreeItems({ folders, segments }: TreeFiles): FileTreeChildren {
  const items = [
    ...folders
      .filter(({ folder_type }) => folder_type === 'segment')
      .map(folder => [folder.parent_folder_id, { ...folder, itemType: 'folder' }] as const),
    ...segments.map(segment => [segment.folder_id, toFileTreeSegmentItem(segment)] as const),
  ]
  const groups = groupPairs<number | null, FileTreeItem>(items)
  return new Map([...groups].map(([parentId, group]) => [parentId, sortItems(group, 'folder')]))
}
