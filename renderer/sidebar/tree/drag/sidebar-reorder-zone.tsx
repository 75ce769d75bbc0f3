import { useDroppable } from '@dnd-kit/core'
import { sidebarRowInset } from '@pages/foundation/kit/sidebar/row-geometry'

export type ReorderZoneData = {
  readonly type: 'reorder-zone'
  readonly kind: 'file-tree' | 'concept-tree'
  readonly index: number
  /** The folder whose children the gap lies between; null is the top level. */
  readonly parentFolderId?: number | null
  /** The place in words, for those who cannot see it. */
  readonly place: string
}

type SidebarReorderZoneProps = {
  readonly id: string
  readonly data: ReorderZoneData
  readonly level: number
}

/** The line between two rows at which something that is dropped now lands. */
export function SidebarReorderZone({ id, data, level }: SidebarReorderZoneProps) {
  const { setNodeRef } = useDroppable({ id, data })
  return (
    <div className="reorder-zone" data-kind={data.kind}>
      <div
        ref={setNodeRef}
        className="reorder-zone-line"
        data-drop-place
        style={{ left: sidebarRowInset('item', level) - 4 }}
      />
    </div>
  )
}
