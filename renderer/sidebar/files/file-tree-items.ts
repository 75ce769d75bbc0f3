/*
 * Turns the stored folders and segments into items tagged with their kind and groups them by
 * parent folder. Each group mixes both kinds in one sorted list, which the tree can show as it is.
 */
import type { ProjectFiles, SlimSegment } from '@pages/foundation/data/files/project-files'
import { entityPath } from '@shared/content/entity-path'
import { sortItems } from '@shared/tree/tree-order'
import { groupPairs } from '@shared/utils/group-pairs'
import { itemMaker } from '../tree/item-tree'

/**
 * Derived from the project files, so it follows any change to their shape.
 */
type FolderRecord = ProjectFiles['folders'][number]

export type FolderItem = FolderRecord & { readonly itemType: 'folder' }
export type SegmentItem = SlimSegment & { readonly itemType: 'segment' }
export type FileTreeItem = FolderItem | SegmentItem

export type TreeFiles = {
  readonly folders: readonly FolderRecord[]
  readonly segments: readonly SlimSegment[]
}

/**
 * Takes the kind along with the id, as the id alone does not tell a folder from a segment.
 */
export const pathOfItem = ({ itemType, id }: FileTreeItem) => entityPath(itemType, id)

/**
 * The same record gives back the same item, so an unchanged row can be known by identity.
 */
export const toFileTreeSegmentItem = itemMaker(
  (segment: SlimSegment): SegmentItem => ({ ...segment, itemType: 'segment' }),
)
const toFileTreeFolderItem = itemMaker(
  (folder: FolderRecord): FolderItem => ({ ...folder, itemType: 'folder' }),
)

/**
 * The keys are folder ids only. A segment with the same number as a folder has no entry of its
 * own.
 */
export type FileTreeChildren = ReadonlyMap<number | null, readonly FileTreeItem[]>

/** The children of each folder in their order; null stands for the top level. */
export function groupFileTreeItems({ folders, segments }: TreeFiles): FileTreeChildren {
  // Folders of other types are left out here, so a folder for concepts does not appear among the
  // files.
  const items = [
    ...folders
      .filter(({ folder_type }) => folder_type === 'segment')
      .map(folder => [folder.parent_folder_id, toFileTreeFolderItem(folder)] as const),
    ...segments.map(segment => [segment.folder_id, toFileTreeSegmentItem(segment)] as const),
  ]
  const groups = groupPairs<number | null, FileTreeItem>(items)
  return new Map([...groups].map(([parentId, group]) => [parentId, sortItems(group, 'folder')]))
}
