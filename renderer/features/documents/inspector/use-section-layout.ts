import {
  parseSidebarSectionLayout,
  type SidebarSectionLayout,
} from '@pages/foundation/kit/sections/sidebar-section-layout'
import { reorderVisible } from '@shared/utils/reorder-visible'
import { toggled } from '@shared/utils/toggled'
import { useId, useMemo, useState } from 'react'

/** What a `SidebarDisclosureSection` takes from the layout. */
export type SectionFrame = ReturnType<ReturnType<typeof useSectionLayout>['frame']>

/** How the writer has arranged the sections of one entity's inspector, and the ways to change it. */
export function useSectionLayout(
  stored: string | null | undefined,
  sections: readonly string[],
  onStore: (layout: string) => void,
  /** For entities whose hidden sections are not kept with their layout. */
  isHiddenElsewhere?: (id: string) => boolean,
) {
  const contentId = useId()
  const layout = useMemo(() => parseSidebarSectionLayout(stored, sections), [stored, sections])
  const [isHiding, setHiding] = useState(false)
  const [selected, setSelected] = useState<readonly string[]>([])
  const isHidden = isHiddenElsewhere ?? ((id: string) => layout.hidden.includes(id))
  const change = (fields: Partial<SidebarSectionLayout>) =>
    onStore(JSON.stringify({ ...layout, ...fields }))

  return {
    visible: layout.order.filter(id => !isHidden(id)),
    reorder: (visible: readonly string[]) =>
      change({ order: reorderVisible(layout.order, visible) }),
    frame: (id: string) => ({
      variant: 'secondary' as const,
      contentId: `${contentId}-${id}`,
      collapsed: layout.collapsed.includes(id),
      onToggleCollapsed: () => change({ collapsed: toggled(layout.collapsed, id) }),
      visibilityOverlay: isHiding
        ? { selected: selected.includes(id), onToggle: () => setSelected(ids => toggled(ids, id)) }
        : undefined,
    }),
    hiding: {
      editing: isHiding,
      setEditing: setHiding,
      selectedCount: selected.length,
      hidden: layout.hidden,
      onConfirm: () => {
        change({ hidden: [...new Set([...layout.hidden, ...selected])] })
        setSelected([])
      },
      onCancel: () => setSelected([]),
      onUnhide: (id: string) => change({ hidden: layout.hidden.filter(other => other !== id) }),
    },
  }
}
