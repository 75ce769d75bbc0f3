import { useDroppable } from '@dnd-kit/core'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { sidebarRowInset } from '@pages/foundation/kit/sidebar/row-geometry'
import { useAtomValue } from 'jotai'
import type { CSSProperties } from 'react'
import { activeSidebarDragAtom, fitsTree, type TreeKind } from './active-sidebar-drag'

export type ReorderZoneData = {
  readonly type: 'reorder-zone'
  readonly kind: TreeKind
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
  readonly className?: string
  /** Where several zones share a gap, each takes a part of its width. */
  readonly hitStyle?: CSSProperties
}

/** The gap between two rows: something dropped there lands between them. */
export function SidebarReorderZone({
  id,
  data,
  level,
  className,
  hitStyle,
}: SidebarReorderZoneProps) {
  const isFitting = fitsTree(useAtomValue(activeSidebarDragAtom), data.kind)
  const { setNodeRef, isOver } = useDroppable({ id, data })
  return (
    <div className={mergeClassNames('reorder-zone', className)} data-kind={data.kind}>
      <div
        ref={setNodeRef}
        className="reorder-zone-hit"
        style={{ ...hitStyle, pointerEvents: isFitting ? undefined : 'none' }}
      />
      <div
        className="reorder-zone-line"
        data-over={(isFitting && isOver) || undefined}
        style={{ left: sidebarRowInset('item', level) - 4 }}
      />
    </div>
  )
}
