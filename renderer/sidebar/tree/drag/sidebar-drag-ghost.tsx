import { DragOverlay, type DragStartEvent, useDndMonitor } from '@dnd-kit/core'
import { useAtom } from 'jotai'
import { useEffect } from 'react'
import { activeSidebarDragAtom, readSidebarDrag } from './active-sidebar-drag'

const DRAGGING_CLASS = 'sidebar-dragging'

/** Follows the pointer while a row of the sidebar is dragged, and lets the whole page know of it. */
export function SidebarDragGhost() {
  const [item, setItem] = useAtom(activeSidebarDragAtom)
  const forget = () => setItem(null)
  useDndMonitor({
    onDragStart: ({ active }: DragStartEvent) => setItem(readSidebarDrag(active.data.current)),
    onDragEnd: forget,
    onDragCancel: forget,
  })
  const isDragging = item !== null
  useEffect(() => {
    document.body.classList.toggle(DRAGGING_CLASS, isDragging)
    return () => document.body.classList.remove(DRAGGING_CLASS)
  }, [isDragging])
  return (
    <DragOverlay dropAnimation={null} zIndex={90} className="pointer-events-none">
      {item && <div className="sidebar-drag-ghost">{item.name}</div>}
    </DragOverlay>
  )
}
