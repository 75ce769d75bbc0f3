import {
  type ClientRect,
  type CollisionDetection,
  type DroppableContainer,
  type KeyboardCoordinateGetter,
  pointerWithin,
  rectIntersection,
} from '@dnd-kit/core'
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable'
import { fitsTree, readSidebarDrag, type SidebarDragItem } from './active-sidebar-drag'

type Point = { readonly x: number; readonly y: number }
type Rects = { get: (id: DroppableContainer['id']) => ClientRect | undefined }
type Target = { readonly container: DroppableContainer; readonly rect: ClientRect }

/** Reading a side of a rectangle asks for the place of all that scrolls around it, so each is read once. */
const readSides = ({ left, right, top, bottom, width, height }: ClientRect): ClientRect => ({
  left,
  right,
  top,
  bottom,
  width,
  height,
})

/** How far from the edges of a folder's row a drop still means the gap beside it. */
const EDGE_PX = 7
/** Farther from every gap than this is the empty space below a tree. */
const REACH_PX = 21

/** The drop target that stands for the whole tree; its box is the part of the tree that is in view. */
export const ROOT_TARGET_ID = 'root'

/** What the pointer, or a row carried by keyboard, means in a tree: a gap, a folder, or the tree itself. */
export const findWorkspaceDropTarget: CollisionDetection = args => {
  const { active, droppableContainers, droppableRects, pointerCoordinates, collisionRect } = args
  const item = readSidebarDrag(active.data.current)
  if (!item) return rectIntersection(args)
  const point = pointerCoordinates ?? { x: collisionRect.left, y: collisionRect.top }
  const tree = droppableRects.get(ROOT_TARGET_ID)
  if (tree && fitsTree(item, 'file-tree') && contains(tree, point)) {
    const targets = treeTargets(droppableContainers, droppableRects, item, point.y)
    return [{ id: targetAt(targets, point)?.container.id ?? ROOT_TARGET_ID }]
  }
  const others = droppableContainers.filter(
    container => container.id !== ROOT_TARGET_ID && !isTreeTarget(container, item),
  )
  return pointerWithin({ ...args, droppableContainers: others })
}

/** Arrow keys take a carried row from one target to the next. */
export const workspaceKeyboardCoordinates: KeyboardCoordinateGetter = (event, args) => {
  const { active, over, droppableContainers, droppableRects, collisionRect } = args.context
  const item = readSidebarDrag(active?.data.current)
  if (!item || !collisionRect) return sortableKeyboardCoordinates(event, args)
  const direction = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 }[event.code]
  if (!direction) return undefined
  event.preventDefault()
  const targets = treeTargets(droppableContainers.getEnabled(), droppableRects, item)
    .map(target => ({ ...target, anchor: anchorOf(target) }))
    .sort((a, b) => a.anchor.y - b.anchor.y || b.anchor.x - a.anchor.x)
  const at = targets.findIndex(({ container }) => container.id === over?.id)
  return (targets[at + direction] ?? targets[at])?.anchor
}

/** The targets that the item fits: all in the page, or those around a height. */
function treeTargets(
  containers: readonly DroppableContainer[],
  rects: Rects,
  item: SidebarDragItem,
  y?: number,
): Target[] {
  return containers.flatMap(container => {
    const rect = isTreeTarget(container, item) ? rects.get(container.id) : undefined
    const isNear = rect && (y === undefined || Math.abs(rect.top - y) <= 2 * REACH_PX)
    return isNear ? [{ container, rect: readSides(rect) }] : []
  })
}

function isTreeTarget({ id, data }: DroppableContainer, item: SidebarDragItem): boolean {
  if (isGap({ data })) return fitsTree(item, data.current?.kind)
  return data.current?.type === 'folder' && id !== ROOT_TARGET_ID && fitsTree(item, 'file-tree')
}

const isGap = ({ data }: Pick<DroppableContainer, 'data'>) => data.current?.type === 'reorder-zone'

function targetAt(targets: readonly Target[], { x, y }: Point): Target | undefined {
  const inRow = targets.find(
    ({ container, rect }) =>
      !isGap(container) && y > rect.top + EDGE_PX && y < rect.bottom - EDGE_PX,
  )
  if (inRow) return inRow
  const distanceTo = ({ rect }: Target) => Math.abs(middleOf(rect) - y)
  const [nearest] = targets
    .filter(({ container, rect }) => isGap(container) && x >= rect.left && x < rect.right)
    .sort((a, b) => distanceTo(a) - distanceTo(b))
  return nearest && distanceTo(nearest) <= REACH_PX ? nearest : undefined
}

const middleOf = ({ top, height }: ClientRect) => top + height / 2

/** A point at which this target is found again. */
const anchorOf = ({ rect }: Target): Point => ({ x: rect.left + 1, y: middleOf(rect) })

const contains = ({ left, right, top, bottom }: ClientRect, { x, y }: Point) =>
  x >= left && x <= right && y >= top && y <= bottom
