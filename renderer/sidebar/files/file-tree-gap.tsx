import { sidebarRowInset } from '@pages/foundation/kit/sidebar/row-geometry'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtomValue } from 'jotai'
import { activeSidebarDragAtom, fitsTree } from '../tree/drag/active-sidebar-drag'
import { SidebarReorderZone } from '../tree/drag/sidebar-reorder-zone'
import { slotsBetween, type TreeSlot } from '../tree/tree-rows'
import type { FileTreeRow } from './file-tree-context'
import type { FileTreeItem } from './file-tree-items'

type FileTreeGapProps = {
  readonly above: FileTreeRow | undefined
  readonly below: FileTreeRow | undefined
}

/** The gap between two rows, which is there only while something is dragged that may land in it. */
export const FileTreeGap = (rows: FileTreeGapProps) =>
  fitsTree(useAtomValue(activeSidebarDragAtom), 'file-tree') && <OpenGap {...rows} />

/** Behind the last child of a folder the pointer chooses with its place how far out the drop goes. */
function OpenGap({ above, below }: FileTreeGapProps) {
  const { t } = useTranslation()
  const describe = ({ parent, level }: TreeSlot<FileTreeItem>) => {
    if (below && below.level === level) return t('sidebar.drag.before', { name: below.item.name })
    return parent ? t('sidebar.drag.lastIn', { name: parent.item.name }) : t('sidebar.drag.last')
  }
  const slots = slotsBetween(above, below)
  const leftOf = (level: number) => sidebarRowInset('item', level) - 8
  return slots.map((slot, at) => {
    const { parent, index, level } = slot
    const parentFolderId = parent?.item.id ?? null
    const isOutermost = at === slots.length - 1
    return (
      <SidebarReorderZone
        key={level}
        id={`file-tree-slot-${parentFolderId ?? 'root'}:${index}`}
        data={{
          type: 'reorder-zone',
          kind: 'file-tree',
          parentFolderId,
          index,
          place: describe(slot),
        }}
        level={level}
        hitStyle={{
          left: isOutermost ? 0 : leftOf(level),
          right: at === 0 ? 0 : undefined,
          width: at === 0 ? undefined : leftOf(level + 1) - (isOutermost ? 0 : leftOf(level)),
        }}
      />
    )
  })
}
