/*
 * Turns the visible part of the outline into a tree of branches and gives each card its position.
 * Columns and rows are computed for the whole tree first, then stored positions replace the
 * computed ones, the remaining folders and segments step aside, and tasks are hung below their
 * segments last. Each step changes the same card objects in place, so the steps depend on this
 * order.
 */
import { positionKey } from '@shared/planning/node-positions'
import { CARD_WIDTH, treeCardSize } from './card-sizes'
import { boxOf, type StoredPositions, type TreeCard } from './graph-cards'
import type { Obstacles } from './obstacles'
import { childrenOf, type FolderNode, type OutlineNode, treeKey } from './outline-tree'

const SIBLING_GAP = 28
const ROW_GAP = 36
const TASK_GAP = 8

export type TreeView = {
  readonly collapsed: ReadonlySet<string>
  readonly expandedNotes: readonly number[]
  readonly stored: StoredPositions
}

type Branch = {
  /**
   * Writable here, because placement sets x and y after the card is built.
   */
  readonly card: { -readonly [Field in keyof TreeCard]: TreeCard[Field] }
  readonly depth: number
  readonly children: readonly Branch[]
  /** Of the whole subtree. */
  readonly width: number
}

const isTask = ({ card }: Branch) => card.nodeType === 'task'

/** The cards of the folders, segments and tasks in view, parents first. Their boxes join `obstacles`. */
export function layoutTree(root: FolderNode, view: TreeView, obstacles: Obstacles): TreeCard[] {
  const tree = buildTree(root, view)
  const branches = flatten(tree)
  const rows = branches.filter(branch => !isTask(branch))
  placeAcross(tree, 0)
  placeRows(rows)

  const isStored = ({ card }: Branch) => view.stored.has(card.key)
  // Stored cards, tasks included, claim their boxes before the others look for room. The rest of
  // the tree keeps the rows and columns already computed.
  for (const { card } of branches.filter(isStored)) {
    const { x, y } = view.stored.get(card.key)!
    obstacles.add(boxOf(Object.assign(card, { x, y })))
  }
  for (const { card } of rows.filter(branch => !isStored(branch))) {
    // makes room for a card that the writer has put there
    for (let blocker = obstacles.blockerOf(boxOf(card)); blocker; ) {
      // Jumps just past the blocker, so x grows each time and the loop ends. Only this card moves;
      // its child folders and segments keep their own columns.
      card.x = blocker.right + SIBLING_GAP + card.width / 2
      blocker = obstacles.blockerOf(boxOf(card))
    }
    obstacles.add(boxOf(card))
  }
  // Must come last, since tasks take the final x and y of their segment.
  for (const segment of rows) placeTasks(segment, isStored, obstacles)
  return branches.map(({ card }) => card)
}

function buildTree(root: FolderNode, { collapsed, expandedNotes }: TreeView): Branch {
  const seenTasks = new Set<number>()
  function build(node: OutlineNode, parent: TreeCard | null, depth: number): Branch {
    // A note may be attached to several segments, and each of its cards has a place of its own.
    const isRepeated = node.type === 'task' && seenTasks.has(node.id)
    // The first card of a note in tree order has the plain key, such as "task:5:"; a later one
    // adds its segment, as in "task:5:segment:2". Tasks of collapsed segments are not visited and
    // do not count.
    if (node.type === 'task') seenTasks.add(node.id)
    const nodeKey = isRepeated ? `segment:${parent?.nodeId}` : undefined
    const ref = { nodeType: node.type, nodeId: node.id, nodeKey }
    const card: TreeCard = {
      kind: 'tree',
      key: positionKey(ref),
      node,
      parentKey: parent?.key ?? null,
      color: (node.type === 'folder' && node.color) || parent?.color || null,
      x: 0,
      y: 0,
      ...ref,
      ...treeCardSize(node, node.type === 'task' && expandedNotes.includes(node.id)),
    }
    const shown = collapsed.has(treeKey(node)) ? [] : childrenOf(node)
    const children = shown.map(child => build(child, card, depth + 1))
    // Without folders or segments below it, `widthOf` gives -28, so the card's own width is the
    // minimum.
    return { card, depth, children, width: Math.max(CARD_WIDTH, widthOf(children)) }
  }
  return build(root, null, 0)
}

/** Tasks take no width: they hang below their segment. */
const widthOf = (children: readonly Branch[]) =>
  children.reduce(
    (sum, child) => sum + (isTask(child) ? 0 : child.width + SIBLING_GAP),
    -SIBLING_GAP,
  )

const flatten = (branch: Branch): Branch[] => [branch, ...branch.children.flatMap(flatten)]

function placeAcross({ card, children }: Branch, x: number): void {
  card.x = x
  let left = x - widthOf(children) / 2
  for (const child of children.filter(each => !isTask(each))) {
    placeAcross(child, left + child.width / 2)
    left += child.width + SIBLING_GAP
  }
}

/**
 * Rows leave no room for tasks, which hang within the column of their own segment.
 */
function placeRows(branches: readonly Branch[]): void {
  let bottom: number | null = null
  for (let depth = 0; ; depth += 1) {
    const row = branches.filter(branch => branch.depth === depth).map(({ card }) => card)
    // No depth is skipped, because each card's parent is in the row above, so the first empty row
    // ends the tree.
    if (row.length === 0) return
    const y: number =
      bottom === null ? 0 : bottom + ROW_GAP + Math.max(...row.map(card => card.above))
    for (const card of row) card.y = y
    bottom = y + Math.max(...row.map(card => card.below))
  }
}

function placeTasks(segment: Branch, isStored: (task: Branch) => boolean, obstacles: Obstacles) {
  let top = segment.card.y + segment.card.below + ROW_GAP
  for (const task of segment.children.filter(isTask)) {
    const { card } = task
    if (!isStored(task)) {
      obstacles.add(boxOf(Object.assign(card, { x: segment.card.x, y: top + card.above })))
    }
    // A stored task still uses up its slot, so moving one note away does not shift those below it.
    top += card.height + TASK_GAP
  }
}
