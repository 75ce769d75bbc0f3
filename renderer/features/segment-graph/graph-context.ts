import { createContext, useContext } from 'react'
import type { ImageCard } from './layout/graph-cards'
import type { FolderNode, OutlineNode, SegmentNode } from './layout/outline-tree'

/** What can be renamed, also before its card is there. */
export type NamedNode = Pick<FolderNode | SegmentNode, 'type' | 'id' | 'name'> & {
  readonly color?: string | null
}

/** The dialogs of cards are rendered by the graph, since cards unmount when they are scrolled out of view. */
export type GraphDialog =
  | { readonly kind: 'update'; readonly node: NamedNode }
  | { readonly kind: 'delete'; readonly node: FolderNode | SegmentNode }
  | { readonly kind: 'addImages' | 'addRelationship'; readonly node: SegmentNode }
  | { readonly kind: 'replaceImage'; readonly card: ImageCard }

/** Actions for cards. Always the same object, so that cards don't rerender. */
export type GraphActions = {
  readonly projectId: number
  readonly toggle: (node: OutlineNode) => void
  readonly expand: (node: OutlineNode) => void
  readonly openDialog: (dialog: GraphDialog | null) => void
  readonly focusNote: (id: number | null) => void
}

export const GraphContext = createContext<GraphActions | null>(null)

export function useGraph(): GraphActions {
  const graph = useContext(GraphContext)
  if (!graph) throw new Error('A card of the segment graph stands outside of it')
  return graph
}
