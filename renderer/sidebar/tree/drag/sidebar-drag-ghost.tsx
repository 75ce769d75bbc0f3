import { DragOverlay, type DragStartEvent, type Modifier, useDndMonitor } from '@dnd-kit/core'
import { getEventCoordinates } from '@dnd-kit/utilities'
import { useAtom } from 'jotai'
import { useEffect } from 'react'
import { activeSidebarDragAtom, markSidebarDragging, readSidebarDrag } from './active-sidebar-drag'

const BESIDE_POINTER_PX = 14

/** A row is as wide as the sidebar: its name would fly far from the pointer, or hide where it goes. */
const besidePointer: Modifier = ({ activatorEvent, draggingNodeRect, transform }) => {
  const start = activatorEvent && getEventCoordinates(activatorEvent)
  if (!start || !draggingNodeRect) return transform
  return {
    ...transform,
    x: transform.x + start.x - draggingNodeRect.left + BESIDE_POINTER_PX,
    y: transform.y + start.y - draggingNodeRect.top + BESIDE_POINTER_PX,
  }
}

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
    markSidebarDragging(isDragging)
    return () => void markSidebarDragging(false)
  }, [isDragging])
  return (
    <DragOverlay
      dropAnimation={null}
      modifiers={[besidePointer]}
      zIndex={90}
      className="pointer-events-none"
    >
      {item && <div className="sidebar-drag-ghost">{item.name}</div>}
    </DragOverlay>
  )
}
