import { atom } from 'jotai'

export type SidebarDragType = 'segment' | 'folder' | 'concept' | 'concept-type'

export type SidebarDragItem = { readonly type: SidebarDragType; readonly name: string }

/** What is being dragged out of a tree of the sidebar. */
export const activeSidebarDragAtom = atom<SidebarDragItem | null>(null)

const DRAGGING_CLASS = 'sidebar-dragging'

/** For code outside of React, such as key handlers and timers, and for style sheets. */
export const isSidebarDragging = () => document.body.classList.contains(DRAGGING_CLASS)

export const markSidebarDragging = (isDragging: boolean) =>
  document.body.classList.toggle(DRAGGING_CLASS, isDragging)

const TYPES: readonly unknown[] = ['segment', 'folder', 'concept', 'concept-type']

/** The item behind a drag, unless something else is dragged. */
export function readSidebarDrag(data: Readonly<Record<string, unknown>> | undefined) {
  const { type, name } = data ?? {}
  return typeof name === 'string' && TYPES.includes(type)
    ? ({ type, name } as SidebarDragItem)
    : null
}
