/*
 * Draws one row of the file tree, as a folder or a segment, inside a branch that draws its lines.
 * State of the single row arrives in props, and what the whole tree shares comes from its context.
 * Both kinds get the same place data, which carries a name field while the row is being renamed.
 * That field stores the new name through the folder or the segment mutation.
 */
import { useUpdateFolder } from '@pages/features/folders/use-update-folder'
import { useRenameSegment } from '@pages/features/segments/use-rename-segment'
import { useTranslation } from '@pages/foundation/texts/translate'
import { RowNameField } from '@pages/workspace/names/row-name-field'
import { memo } from 'react'
import {
  type ItemRowProps,
  isDrawnAlike,
  isWordCountDecidedAbove,
  keyOfItem,
} from '../tree/item-tree'
import { TreeBranch } from '../tree/tree-branch'
import type { TreePlace } from '../tree/tree-item'
import { useFileTree } from './file-tree-context'
import type { FileTreeItem, FolderItem } from './file-tree-items'
import { FolderRow } from './folder-row'
import { SegmentTreeRow } from './segment-tree-row'

/** A folder or segment in the tree, with its lines. */
export const FileRow = memo(function FileRow({
  row,
  isDropPlace,
  pathShare,
  isTabStop,
  isRenaming,
}: ItemRowProps<FileTreeItem>) {
  const { t } = useTranslation()
  const { colors, listStyle, isPreviewed, contentsOf } = useFileTree()
  // Decides both the colours of the lines and whether a segment takes on the colour of its folder.
  const isColorful = listStyle === 'colorful'
  const { item } = row
  // Undefined means that nothing above decides, so the row's own setting counts.
  const lockedReason = isWordCountDecidedAbove(row)
    ? t('sidebar.items.wordCountExclusionLockedByParentFolder')
    : undefined
  // The name field is created only for the row being renamed; the others pass undefined.
  const place: TreePlace = {
    row,
    isOpenPage: pathShare === 'open',
    isTabStop,
    nameField: isRenaming ? <ItemNameField item={item} /> : undefined,
  }
  // A folder's icon has its own colour and a segment's the foreground colour. A segment gets a
  // content colour only in the colourful style and inside a folder, so one at the top level has
  // none. The manuscript name is undefined unless the segment is a contents page.
  return (
    <TreeBranch
      row={row}
      pathShare={pathShare}
      colorsOf={parent => colors.lines(parent?.item as FolderItem | undefined, isColorful)}
      iconColor={item.itemType === 'folder' ? colors.own(item) : 'var(--foreground)'}
    >
      {item.itemType === 'folder' ? (
        <FolderRow
          {...place}
          folder={item}
          isDropPlace={isDropPlace}
          wordCountExclusionLockedReason={lockedReason}
        />
      ) : (
        <SegmentTreeRow
          {...place}
          segment={item}
          contentColor={
            isColorful && row.parent ? colors.own(row.parent.item as FolderItem) : undefined
          }
          isPreviewed={isPreviewed}
          manuscriptName={contentsOf.get(item.id)}
          wordCountExclusionLockedReason={lockedReason}
        />
      )}
    </TreeBranch>
  )
}, isDrawnAlike)

/**
 * A component of its own, so that the two mutations are set up only for a row being renamed.
 */
function ItemNameField({ item }: { readonly item: FileTreeItem }) {
  const { t } = useTranslation()
  const { rename } = useFileTree()
  const { mutateAsync: updateFolder } = useUpdateFolder()
  const { mutateAsync: renameSegment } = useRenameSegment()
  const { id, itemType } = item
  // The kind must be checked before saving, as a folder and a segment may have the same id. A
  // folder takes a name, a segment a title.
  return (
    <RowNameField
      name={item.name}
      label={t('common.name')}
      onRename={name =>
        itemType === 'folder' ? updateFolder({ id, name }) : renameSegment({ id, title: name })
      }
      // another name may be edited before this one is stored
      onClose={() => rename(key => (key === keyOfItem(item) ? null : key))}
    />
  )
}
