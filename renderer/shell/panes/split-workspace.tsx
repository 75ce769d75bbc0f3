import { splitOf } from '@pages/workspace/tabs/normalize-tabs'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { draggedTabAtom } from '../tabs/dragged-tab'
import { SplitDropZones } from './split-drop-zones'
import { SplitPanes } from './split-panes'

/** What the active tab shows: the routed page, or two pages of its own side by side. */
export function SplitWorkspace({ children }: { readonly children: ReactNode }) {
  const tab = useAtomValue(activeTabAtom)
  const split = splitOf(tab)
  const draggedTab = useAtomValue(draggedTabAtom)
  return (
    <div className="relative size-full min-w-0">
      {tab && split ? <SplitPanes key={tab.id} tabId={tab.id} split={split} /> : children}
      {draggedTab && <SplitDropZones draggedTab={draggedTab} />}
    </div>
  )
}
