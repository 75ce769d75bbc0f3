import {
  type CollisionDetection,
  type KeyboardCoordinateGetter,
  pointerWithin,
  rectIntersection,
} from '@dnd-kit/core'
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import { readSidebarDrag } from './active-sidebar-drag'

const TREE_TARGETS: readonly unknown[] = ['reorder-zone', 'tree-parent']

/** A tree offers one target at most, the place that it has found for its row (`useDropPlace`). */
export const findWorkspaceDropTarget: CollisionDetection = args => {
  if (!readSidebarDrag(args.active.data.current)) return rectIntersection(args)
  const inTree = args.droppableContainers.find(({ data }) =>
    TREE_TARGETS.includes(data.current?.type),
  )
  return inTree ? [{ id: inTree.id }] : pointerWithin(args)
}

/** A row is taken from place to place by its tree. */
export const workspaceKeyboardCoordinates: KeyboardCoordinateGetter = (event, args) =>
  readSidebarDrag(args.context.active?.data.current)
    ? undefined
    : sortableKeyboardCoordinates(event, args)
