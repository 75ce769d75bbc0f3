import {
  type CollisionDetection,
  type KeyboardCoordinateGetter,
  pointerWithin,
  rectIntersection,
} from '@dnd-kit/core'
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import {
  ENTRY_DRAG,
  findManuscriptDrop,
  isManuscriptDrop,
} from '@pages/features/manuscripts/entries/entry-drops'
import { readSidebarDrag } from './active-sidebar-drag'

const TREE_TARGETS: readonly unknown[] = ['reorder-zone', 'tree-parent']

/** A tree offers one target at most, the place that it has found for its row (`useDropPlace`). */
export const findWorkspaceDropTarget: CollisionDetection = all => {
  if (all.active.data.current?.type === ENTRY_DRAG) return findManuscriptDrop(all)
  const inManuscript = all.pointerCoordinates ? findManuscriptDrop(all) : []
  if (inManuscript.length > 0) return inManuscript
  const droppableContainers = all.droppableContainers.filter(
    ({ data }) => !isManuscriptDrop(data.current?.type),
  )
  const args = { ...all, droppableContainers }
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
