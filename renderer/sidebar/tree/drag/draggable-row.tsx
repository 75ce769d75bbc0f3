import { SidebarItem } from '@pages/foundation/kit/sidebar/sidebar-item'
import { isForText } from '@pages/workspace/keys-for-text'
import type { ComponentProps, KeyboardEvent } from 'react'
import type { SidebarDragItem } from './active-sidebar-drag'
import { useSidebarDraggable } from './use-sidebar-draggable'

type DraggableRowProps = Omit<ComponentProps<typeof SidebarItem>, 'id'> & {
  readonly dragId: string
  readonly drag: SidebarDragItem
}

/**
 * A row that can be dragged. Every row hears of each step of a drag, and so this one is drawn apart from
 * what stands on it.
 */
export function DraggableRow({ dragId, drag, style, ...props }: DraggableRowProps) {
  const { listeners, setNodeRef, style: dragStyle } = useSidebarDraggable(dragId, drag)
  // Enter opens the page, so that only Space picks the row up; after a click it belongs to the text
  const pickUp = (event: KeyboardEvent) => {
    if (event.code === 'Space' && !isForText(event)) listeners?.onKeyDown?.(event)
  }
  return (
    <SidebarItem
      ref={setNodeRef}
      style={{ ...style, ...dragStyle }}
      onPointerDown={event => listeners?.onPointerDown?.(event)}
      onKeyDown={pickUp}
      {...props}
    />
  )
}
