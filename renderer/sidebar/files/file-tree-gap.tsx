/*
 * Turns a slot between rows into a drop zone and describes in words where the item would land. The
 * zone's data carries the parent folder and index that the drop handling reads back.
 */
import { useTranslation } from '@pages/foundation/texts/translate'
import { SidebarReorderZone } from '../tree/drag/sidebar-reorder-zone'
import type { TreeSlot } from '../tree/tree-rows'
import type { FileTreeRow } from './file-tree-context'
import type { FileTreeItem } from './file-tree-items'

type FileTreeGapProps = {
  readonly slot: TreeSlot<FileTreeItem>
  readonly below?: FileTreeRow
}

/** The gap in which a carried folder or segment would land. */
export function FileTreeGap({ slot: { parent, index, level }, below }: FileTreeGapProps) {
  const { t } = useTranslation()
  const describe = () => {
    // A row below at another level belongs to a different list. After the last child at level 1,
    // with a row at level 0 below, the text therefore names the end of the folder.
    if (below?.level === level) return t('sidebar.drag.before', { name: below.item.name })
    return parent ? t('sidebar.drag.lastIn', { name: parent.item.name }) : t('sidebar.drag.last')
  }
  // The data keeps null for the top level; only the id spells it as root, as in
  // file-tree-slot-root:0.
  const parentFolderId = parent?.item.id ?? null
  return (
    <SidebarReorderZone
      id={`file-tree-slot-${parentFolderId ?? 'root'}:${index}`}
      data={{ type: 'reorder-zone', kind: 'file-tree', parentFolderId, index, place: describe() }}
      level={level}
    />
  )
}
