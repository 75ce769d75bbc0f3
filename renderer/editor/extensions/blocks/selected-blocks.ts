import type { Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'

export type PlacedNode = { readonly node: Node; readonly position: number }

type Options = {
  readonly isWanted: (node: Node, parent: Node) => boolean
  /** Ends the walk at the first one found. */
  readonly firstOnly?: boolean
}

/** The blocks that the selection touches, each once; what lies inside one of them is not looked at. */
export function selectedBlocks(
  { doc, selection }: Pick<EditorState, 'doc' | 'selection'>,
  { isWanted, firstOnly = false }: Options,
): PlacedNode[] {
  const found = new Map<number, Node>()
  for (const { $from, $to } of selection.ranges) {
    doc.nodesBetween($from.pos, $to.pos, (node, position, parent) => {
      if (firstOnly && found.size > 0) return false
      if (!parent || !isWanted(node, parent)) return !node.isTextblock
      found.set(position, node)
      return false
    })
  }
  return [...found].map(([position, node]) => ({ position, node }))
}

export function blockAroundSelection(
  { selection }: Pick<EditorState, 'selection'>,
  isWanted: (node: Node) => boolean,
): PlacedNode | undefined {
  const { $from } = selection
  for (let depth = $from.depth; depth > 0; depth -= 1) {
    const node = $from.node(depth)
    if (isWanted(node)) return { node, position: $from.before(depth) }
  }
  return undefined
}
