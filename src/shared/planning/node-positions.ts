export const GRAPH_NODE_TYPES = ['folder', 'segment', 'task', 'image', 'relationship'] as const

export type GraphNodeType = (typeof GRAPH_NODE_TYPES)[number]

/** The outline and each folder's graph keep positions of their own. */
export type SegmentGraphView = {
  readonly projectId: number
  /** `null` is the project's outline. */
  readonly graphRootFolderId: number | null
}

export type GraphNodeRef = {
  readonly nodeType: GraphNodeType
  /** The root of the outline is folder 0. */
  readonly nodeId: number
  /** Tells apart several cards of one image or relationship. */
  readonly nodeKey?: string
}

export type NodePosition = GraphNodeRef & { readonly x: number; readonly y: number }

export const positionKey = ({ nodeType, nodeId, nodeKey = '' }: GraphNodeRef) =>
  `${nodeType}:${nodeId}:${nodeKey}`
