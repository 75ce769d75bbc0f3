import type { FolderPlanning } from '@pages/foundation/data/folders/planning-graphs'
import { isTypedIn } from '@shared/search/find-names'

export type FolderNode = FolderPlanning['graphRoot']
export type SegmentNode = Extract<FolderNode['children'][number], { type: 'segment' }>
export type TaskNode = SegmentNode['children'][number]
export type OutlineNode = FolderNode | SegmentNode | TaskNode

/** Names a node in the set of collapsed nodes. */
export const treeKey = ({ type, id }: OutlineNode) => `${type}:${id}`

export const childrenOf = (node: OutlineNode): readonly OutlineNode[] =>
  node.type === 'task' ? [] : node.children

const descendantsOf = (node: OutlineNode): OutlineNode[] =>
  childrenOf(node).flatMap(child => [child, ...descendantsOf(child)])

/** Without the root, so that its children stay in view. */
export const collapsibleKeys = (root: FolderNode) =>
  descendantsOf(root)
    .filter(node => childrenOf(node).length > 0)
    .map(treeKey)

/** A ticked task, or a node with children that are all complete. */
export function isComplete(node: OutlineNode): boolean {
  if (node.type === 'task') return node.completed
  return node.children.length > 0 && childrenOf(node).every(isComplete)
}

export const matchesSearch = (node: OutlineNode, search: string): boolean =>
  search.trim() !== '' && node.type !== 'task' && isTypedIn([node.name], search)

const pathsFrom = (path: readonly OutlineNode[]): (readonly OutlineNode[])[] => [
  path,
  ...childrenOf(path.at(-1)!).flatMap(child => pathsFrom([...path, child])),
]

/** The path from the root to each match, also to those inside collapsed folders. */
export const findMatches = (root: FolderNode, search: string) =>
  search.trim() === '' ? [] : pathsFrom([root]).filter(path => matchesSearch(path.at(-1)!, search))

/** What is searched for, and how often the writer went on to the next match. */
export type GraphSearch = { readonly text: string; readonly step: number }
export const NO_SEARCH: GraphSearch = { text: '', step: 0 }
