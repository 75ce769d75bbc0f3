import { useDroppable } from '@dnd-kit/core'
import { sidebarRowInset } from '@pages/foundation/kit/sidebar/row-geometry'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { TreeRow, TreeSlot } from '../tree-rows'

type Item = { readonly id: number; readonly name: string }

type Props = {
  readonly slot: TreeSlot<Item>
  readonly below?: TreeRow<Item>
  readonly belowKey?: string
}

/** The line between two rows at which something that is dropped now lands. */
export function SidebarReorderZone({ slot: { parent, index, level }, below, belowKey }: Props) {
  const { t } = useTranslation()
  const isBeforeSibling = below?.level === level
  const describe = () => {
    if (isBeforeSibling) return t('sidebar.drag.before', { name: below.item.name })
    return parent ? t('sidebar.drag.lastIn', { name: parent.item.name }) : t('sidebar.drag.last')
  }
  const { setNodeRef } = useDroppable({
    id: `tree-slot-${parent?.item.id ?? 'root'}:${index}`,
    data: {
      type: 'reorder-zone',
      place: describe(),
      nextId: isBeforeSibling ? belowKey : undefined,
    },
  })
  return (
    <div className="reorder-zone">
      <div
        ref={setNodeRef}
        className="reorder-zone-line"
        data-drop-place
        style={{ left: sidebarRowInset('item', level) - 4 }}
      />
    </div>
  )
}
