import { sidebarRowInset } from '@pages/foundation/kit/sidebar/row-geometry'
import { useAtomValue } from 'jotai'
import { activeSidebarDragAtom, fitsTree } from '../tree/drag/active-sidebar-drag'
import { SidebarReorderZone } from '../tree/drag/sidebar-reorder-zone'
import { slotsBetween } from '../tree/tree-rows'
import type { FileTreeRow } from './file-tree-context'

type FileTreeGapProps = {
  readonly above: FileTreeRow | undefined
  readonly below: FileTreeRow | undefined
}

/** The gap between two rows, which is there only while something is dragged that may land in it. */
export const FileTreeGap = (rows: FileTreeGapProps) =>
  fitsTree(useAtomValue(activeSidebarDragAtom), 'file-tree') && <OpenGap {...rows} />

/** Behind the last child of a folder the pointer chooses with its place how far out the drop goes. */
function OpenGap({ above, below }: FileTreeGapProps) {
  const slots = slotsBetween(above, below)
  const leftOf = (level: number) => sidebarRowInset('item', level) - 8
  return slots.map(({ parent, index, level }, at) => {
    const parentFolderId = parent?.item.id ?? null
    const isOutermost = at === slots.length - 1
    return (
      <SidebarReorderZone
        key={level}
        id={`file-tree-slot-${parentFolderId ?? 'root'}:${index}`}
        data={{ type: 'reorder-zone', kind: 'file-tree', parentFolderId, index }}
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
