import { useDraggable } from '@dnd-kit/core'
import { CSS } from '@dnd-kit/utilities'
import { type CSSProperties, useCallback } from 'react'
import type { SidebarDragItem } from './active-sidebar-drag'

/** Makes a row draggable. It fades where it stands; a ghost of it follows the pointer. */
export function useSidebarDraggable(id: string, data: SidebarDragItem) {
  const draggable = useDraggable({ id, data })
  const { listeners, isDragging, transform } = draggable
  const { setNodeRef: setNode, setActivatorNodeRef: setActivator } = draggable
  const setNodeRef = useCallback(
    (node: HTMLElement | null) => {
      setNode(node)
      setActivator(node)
    },
    [setNode, setActivator],
  )
  const style: CSSProperties | undefined = isDragging
    ? { opacity: 0.2 }
    : transform
      ? { transform: CSS.Translate.toString(transform) }
      : undefined
  return { listeners, setNodeRef, isDragging, style }
}
